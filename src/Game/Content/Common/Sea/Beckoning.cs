using Framework.Core;
using Framework.Core.Managers;
using Framework.Extensions;
using Framework.Utility;

namespace Content.Common;

/// <summary>
/// Calls from the edge of the view while its place is out of sight, so that a child slides there. It keeps off whatever can be
/// touched at that edge, and moves up or down when something is put there.
/// </summary>
[SavedLast]
public class Beckoning : KeptInView
{
    /// <summary>So far off, a place cannot be seen.</summary>
    private const float OutOfSight = 1;

    private const float SecondsToLead = 1.1f;

    /// <summary>What is nearer than this is covered.</summary>
    private const float Radius = 0.6f;

    /// <summary>The ring of the menus, which is smaller in narrow views.</summary>
    private const float MostRoomAbove = 1, ShareOfRing = 0.1f;

    /// <summary>In a view that is narrower than this it is smaller, though never a speck.</summary>
    private const float FullWidth = 7;
    private const float LeastSize = 0.65f;

    private const float Step = 0.3f;
    private const float Speed = 6;
    private const float SecondsBetweenLooks = 0.2f;

    /// <summary>How much room it looks for, and how far above the lower edge: it likes the water better than the sand.</summary>
    private static readonly (float Radius, float Lowest)[] s_wishes = [(0.85f, 2.6f), (Radius, 2.6f), (Radius, 1), (0.35f, 1)];

    /// <summary>Points down by itself, and towards the place while that is out of sight.</summary>
    public GameObject? Guide;

    private float _height, _freeHeight, _nextLook;

    /// <summary>Takes the view there.</summary>
    public void Lead()
    {
        Vector2 place = Transform.Parent!.LocalToWorld(Home);
        ManagerRunner.FindManager<RoomManager>()?.TweenCamera(place.x, place.y, duration: SecondsToLead).Ease(Ease.InOutQuad);
    }

    protected override void WhenFrame()
    {
        FindRoom();
        if (Guide == null) return;

        var way = Home.x - Transform.LocalPosition.x;
        var (wasAway, isAway) = (Guide!.IsActive, MathF.Abs(way) > OutOfSight);
        Guide.SetActive(isAway);
        Guide.Transform.LocalRotation = Quaternion.AboutZ(way < 0 ? -90 : 90);
        if (isAway && Camera.Main is { } camera) KeepOff(InRoom(camera.WorldRect), isNew: !wasAway);
    }

    /// <summary>The open drawer lies below the room.</summary>
    private static Rect InRoom(in Rect view)
    {
        var hidden = MathF.Max((ManagerRunner.FindManager<RoomManager>()?.CurrentRoom?.LowerLimit ?? view.y) - view.y, 0);
        return new Rect(view.x, view.y + hidden, view.width, view.height - hidden);
    }

    private void KeepOff(Rect view, bool isNew)
    {
        var place = Transform.Position;
        if (isNew || Time.Now >= _nextLook)
        {
            _nextLook = Time.Now + SecondsBetweenLooks;

            // Chosen before the view stepped forward or came down again, it may lie below that now.
            var isSeen = _freeHeight > view.y + Radius && _freeHeight < HighestIn(view);
            if (isNew || !isSeen || !IsFree(place with { y = _freeHeight }, Radius)) _freeHeight = FindFree(place, view);
        }

        _height = isNew ? _freeHeight : _height + Math.Clamp(_freeHeight - _height, -Speed * Time.Delta, Speed * Time.Delta);
        Transform.Position = place with { y = _height };
        Transform.LocalScale *= Math.Clamp(view.width / FullWidth, LeastSize, 1);
    }

    private static float HighestIn(in Rect view) => view.Max.y - Radius - MathF.Min(view.width * ShareOfRing, MostRoomAbove);

    /// <summary>The nearest free height; where there is none, that of its place, or as near to it as the ring's button lets it be seen.</summary>
    private float FindFree(Vector3 place, Rect view)
    {
        var highest = HighestIn(view);
        foreach (var (radius, lowest) in s_wishes)
        {
            for (var off = 0f; off < view.height; off += Step)
            {
                if (IsFreeAt(place.y + off, radius, lowest)) return place.y + off;
                if (IsFreeAt(place.y - off, radius, lowest)) return place.y - off;
            }
        }

        return MathF.Min(place.y, highest);

        bool IsFreeAt(float height, float radius, float lowest) => height > view.y + lowest && height < highest && IsFree(place with { y = height }, radius);
    }

    private bool IsFree(Vector3 place, float radius)
    {
        using var things = PooledList<IInput>.Rent();
        IBlockerExtensions.ListAround(place, radius, LayerMask.All, things.Items);
        foreach (var thing in things.Items)
        {
            // Fish swim on by themselves.
            if (thing is Component part && !part.Transform.IsChildOf(Transform) && part.Get<SwimmingFish>() is null) return false;
        }

        return true;
    }
}
