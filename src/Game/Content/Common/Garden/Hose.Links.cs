using Framework.Core;
using Framework.Core.FlatLight;

namespace Framework.Custom;

/// <summary>The chain of small bodies. Each points with its own y at the next one, and draws a line to it.</summary>
public partial class Hose
{
    private const float Ceiling = 10;

    /// <summary>Of its speed, what drags over the floor keeps so much from one step to the next.</summary>
    private const float Slip = 0.8f;

    /// <summary>What lies on the floor is never slower than a few steps of falling make it.</summary>
    private const float Calm = 0.8f;

    private const int CalmStepsToSleep = 75;

    /// <summary>So far a rope on the floor winds to the front and to the back.</summary>
    private const float Winding = 0.28f;

    private readonly List<Rigidbody2D> LineConnections = [];
    private readonly List<LineRenderer> L_renderers = [];
    private int _calmSteps;

    private void Setup_FreeFree_FreeLock()
    {
        bodyLineEnd = Line_StartEnd.Line_End!.Get<Rigidbody2D>()!;
        bodyLineEnd.Type = BodyType.Dynamic;
        if (Rope_Types == RopeTypes.Free_To_Free) (bodyLineStart = Line_StartEnd.Line_Start!.Get<Rigidbody2D>()!).Type = BodyType.Dynamic;
        isInZone |= StartSnapped;
        if (StartSnapped) HoldElement(bodyLineEnd);

        for (var i = 0; i < Math.Max(Courners, 1); i++) CreateHoseElement(i);
        if (Rope_Types == RopeTypes.Free_To_Lock) (bodyLineStart = LineConnections[0]).Type = BodyType.Kinematic;

        var lastHinge = bodyLineEnd.Get<HingeJoint2D>()!;
        lastHinge.ConnectedBody = LineConnections[^1];
        Spread(bodyLineStart!.Position, bodyLineEnd.Position, lastHinge.ConnectedAnchor.Length);
        UpdateLineRenderer();
    }

    private void CreateHoseElement(int index)
    {
        var link = new GameObject($"Joint{index}", GameObject.Scene) { HideFlags = DoNotSave };
        link.Transform.SetParent(Transform, keepWorld: false);

        var body = link.Add<Rigidbody2D>();
        (body.Interpolation, body.Detection) = (BodyInterpolation.Interpolate, CollisionDetection.Continuous);
        (body.Mass, body.LinearDrag, body.AngularDrag, body.GravityScale) = (Mass, LinearDrag, AngDrag, GravityScale);

        var hinge = link.Add<HingeJoint2D>();
        (hinge.AutoConnectedAnchor, hinge.ConnectedAnchor) = (false, new Vector2(0, index < 2 ? 0 : SeparationDistance));
        hinge.ConnectedBody = index == 0 ? bodyLineStart : LineConnections[^1];
        hinge.Enabled = hinge.ConnectedBody is not null;
        LineConnections.Add(body);

        // The light takes the line as it finds it.
        L_renderers.Add(LinerendererSetupSpecial(link.Add<LineRenderer>()));
        link.Add<FlatLightLine>();
    }

    private LineRenderer LinerendererSetupSpecial(LineRenderer lr)
    {
        lr.Material = LineMaterial.OrNull() ?? new Material(Shader.Find("Sprites/Default"));
        (lr.PointCount, lr.CapVertices, lr.StartWidth, lr.EndWidth, lr.Color) = (2, 5, Width, Width, RopeColor);
        (lr.ShadowCasting, lr.ReceivesShadows) = (0, false);
        lr.SetInteractiveSortingLayer();
        return lr;
    }

    /// <summary>Lays it out in its full length, with one bend, so that nothing tears at the ends.</summary>
    private void Spread(Vector2 start, Vector2 end, float lastPiece)
    {
        var length = Math.Max(LineConnections.Count - 2, 0) * SeparationDistance + lastPiece;
        var bend = FindBend(start, end, length);
        var (first, second) = ((bend - start).Length, (end - bend).Length);
        for (var i = 0; i < LineConnections.Count; i++)
        {
            var (here, next) = (PointAt(i - 1), PointAt(Math.Max(i, 1)));
            LineConnections[i].Position = here;
            LineConnections[i].Transform.Rotation = Quaternion.AboutZ(float.RadiansToDegrees(MathF.Atan2(here.x - next.x, next.y - here.y)));
        }

        Vector2 PointAt(int pieces)
        {
            var way = Maths.InverseLerp(0, length, pieces * SeparationDistance) * (first + second);
            return way < first ? Vector2.Lerp(start, bend, way / first) : Vector2.Lerp(bend, end, Maths.InverseLerp(0, second, way - first));
        }
    }

    /// <summary>All bends that use up the length lie on an ellipse around the two ends. This is the lowest above the floor.</summary>
    private Vector2 FindBend(Vector2 start, Vector2 end, float length)
    {
        const int tries = 90;
        var (middle, span) = ((start + end) / 2, end - start);
        if (span.Length >= length) return middle;

        var along = span.Length > 0 ? span / span.Length : new Vector2(1, 0);
        var across = new Vector2(-along.y, along.x) * MathF.Sqrt(length * length - span.LengthSquared);
        return Enumerable.Range(0, tries)
            .Select(i => middle + (along * length * MathF.Cos(MathF.Tau * i / tries) + across * MathF.Sin(MathF.Tau * i / tries)) / 2)
            .MinBy(point => CanRestOnFloor ? MathF.Abs(point.y - Y_Floor) : point.y);
    }

    private void UpdateLineRenderer()
    {
        for (var i = 0; i < L_renderers.Count; i++)
        {
            L_renderers[i].SetPoint(0, DrawnPlaceOf(i));
            L_renderers[i].SetPoint(1, i + 1 < LineConnections.Count ? DrawnPlaceOf(i + 1) : bodyLineEnd!.Position);
        }
    }

    /// <summary>The floor has depth only to the eye, so a loose rope winds over it only to the eye. Lifted, it is drawn where it is.</summary>
    private Vector2 DrawnPlaceOf(int link)
    {
        var place = LineConnections[link].Position;
        if (!CanRestOnFloor || Rope_Types != RopeTypes.Free_To_Free) return place;

        var lying = 1 - Maths.InverseLerp(Y_Floor, Y_Floor + 2 * Winding, place.y);
        var along = Maths.InverseLerp(1, LineConnections.Count, link);
        return place with { y = place.y - lying * Winding * MathF.Sin(MathF.Tau * along) };
    }

    /// <summary>The links next to the ends are left free. Ends that have been dropped lie on the floor as well.</summary>
    private void UpdateRope()
    {
        if (Sleeps()) return;

        for (var i = 2; i < LineConnections.Count - 1; i++) KeepAboveFloor(LineConnections[i]);
        KeepAboveFloor(bodyLineStart);
        KeepAboveFloor(bodyLineEnd);
    }

    /// <summary>The physics knows nothing of this floor, and would keep a hose that lies on it awake for ever.</summary>
    private bool Sleeps()
    {
        if (_held.Count > 0 || LineConnections.Count == 0 || LineConnections.Exists(static link => link.Velocity.Length > Calm)) _calmSteps = 0;
        else _calmSteps = Math.Min(_calmSteps + 1, CalmStepsToSleep);
        if (_calmSteps < CalmStepsToSleep) return false;

        foreach (var link in LineConnections) link.Sleep();
        bodyLineStart.OrNull()?.Sleep();
        bodyLineEnd.OrNull()?.Sleep();
        return true;
    }

    private void KeepAboveFloor(Rigidbody2D? body)
    {
        if (body is not { Type: BodyType.Dynamic, Position: var place } || (place.y >= Y_Floor && place.y <= Ceiling)) return;

        body.Position = place with { y = Maths.Limit(place.y, Y_Floor, Ceiling) };
        body.Velocity = new Vector2(body.Velocity.x * Slip, 0);
    }
}
