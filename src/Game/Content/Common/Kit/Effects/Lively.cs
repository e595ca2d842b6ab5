using Framework.Utility;

namespace Content.Common;

/// <summary>
/// Moves a thing about its place of rest, for listeners of designers: it hops, sways or trembles and is then as before, or
/// it turns and stretches to a new rest, as lids and curtains do. What lies in or on it hops and sways along. Each movement begins
/// where the one before it has got to.
/// </summary>
[SavedLast]
public class Lively : Behaviour
{
    private const float SecondsToJoin = 0.1f;

    /// <summary>The next three tell how it rests, also after a save in the middle of a movement.</summary>
    public bool KnowsRest;

    public Vector3 Place;

    public Vector3 Size = Vector3.One;

    public float Turn;

    private readonly Company _company = new();
    private Tween _move;

    public void Hop() => Hop(0.35f);

    public void Hop(float height)
    {
        var (start, size) = (Transform.LocalPosition, Transform.LocalScale);
        Rest();
        Flatten(0.14f, size);
        Transform.TweenLocalJump(Place, height, hops: 1, seconds: 0.32f).OnStep(TakeAlong).From(start);
    }

    public void Squash() => Squash(0.14f);

    /// <summary>Flattened for a moment by that share, like a pressed button or a rubber duck.</summary>
    public void Squash(float by) => Flatten(by, Transform.LocalScale);

    public void Sway() => Sway(12);

    /// <summary>Swings out and back, less each time.</summary>
    public void Sway(float degrees) => Move(1.1f, way =>
        Transform.LocalRotation = Quaternion.AboutZ(Turn + degrees * MathF.Sin(way * 6 * MathF.PI) * (1 - way) * (1 - way)));

    /// <summary>Tips over to the left, stays so for a moment and rights itself.</summary>
    public void Tip(float degrees) => Move(0.9f, way =>
        Transform.LocalRotation = Quaternion.AboutZ(Turn + degrees * MathF.Min(2.5f * MathF.Sin(way * MathF.PI), 1)));

    /// <summary>It would like to, but it can't.</summary>
    public void Tremble() => Move(0.35f, way =>
        Transform.LocalPosition = Place + new Vector3(0.08f * MathF.Sin(way * 8 * MathF.PI) * (1 - way), 0));

    /// <summary>To a new rest, in degrees to the left.</summary>
    public void TurnTo(float degrees, float seconds)
    {
        var start = Turn + MathF.IEEERemainder(Transform.LocalEulerAngles.z - Turn, 360);
        Rest();
        Turn = degrees;
        Transform.TweenLocalTurn(degrees, seconds, TurnMode.Full).Ease(Ease.OutBack).From(new Vector3(0, 0, start));
    }

    /// <summary>To a new size at rest.</summary>
    public void StretchTo(Vector2 size, float seconds)
    {
        var start = Transform.LocalScale;
        Rest();
        Size = new Vector3(size.x, size.y, 1);
        Transform.TweenScale(Size, seconds).Ease(Ease.OutQuad).From(start);
    }

    /// <summary>To a new place of rest within its parent.</summary>
    public void MoveTo(Vector2 place, float seconds)
    {
        var start = Transform.LocalPosition;
        Rest();
        Place = new Vector3(place.x, place.y, Place.z);
        Transform.TweenLocalMove(Place, seconds).Ease(Ease.OutBack).From(start);
    }

    /// <summary>Pops up, whatever else it does meanwhile.</summary>
    public void Appear()
    {
        GameObject.SetActive(true);
        if (!KnowsRest) return;

        Rest();
        this.Emerge();
    }

    /// <summary>Ducks out of sight.</summary>
    public void Vanish()
    {
        Rest();
        Transform.TweenScale(0, 0.13f).Ease(Ease.InQuad).OnCompleted(() =>
        {
            GameObject.SetActive(false);
            Rest();
        });
    }

    /// <summary>Says something from where it is, a little different each time.</summary>
    public void Say(AudioClip sound) => Speech.Say(this, sound);

    /// <summary>Lets an effect go from a point of the thing.</summary>
    public void Release(GameObject effect, Vector2 from) => this.LetFly(effect, Transform.LocalToWorld(from));

    protected override void WhenCreated()
    {
        if (KnowsRest) Rest();
        else LearnRest();
    }

    /// <summary>What is hidden from the start may be told to move before it has been created.</summary>
    private void LearnRest()
    {
        if (KnowsRest) return;

        KnowsRest = true;
        Place = Transform.LocalPosition;
        Size = Transform.LocalScale;
        Turn = Transform.LocalEulerAngles.z;
    }

    private void Flatten(float by, Vector3 start)
    {
        LearnRest();
        Transform.LocalScale = Size;
        _company.GatherFrom(Transform);
        Transform.PunchScale(new Vector3(by * Size.x, -by * Size.y, 0), 0.4f, vibrato: 6, elasticity: 0.6f).OnStep(TakeAlong).From(start);
    }

    /// <param name="seconds">How long it takes.</param>
    /// <param name="change">Is given how much of that has passed, from 0 to 1, and ends at rest.</param>
    private void Move(float seconds, Action<float> change)
    {
        var (place, turn) = (Transform.LocalPosition, Transform.LocalRotation);
        Rest();
        _company.GatherFrom(Transform);
        _move = this.TweenNumber(0, 1, seconds, way =>
        {
            Lie();
            change(way);
            var part = way * seconds / SecondsToJoin;
            if (part < 1) (Transform.LocalPosition, Transform.LocalRotation) = (Vector3.Lerp(place, Transform.LocalPosition, part), Quaternion.Lerp(turn, Transform.LocalRotation, part));
        }).OnStep(TakeAlong);
    }

    private void TakeAlong() => _company.Follow(Transform, Place, Turn, Size);

    private void Rest()
    {
        LearnRest();
        _move.Kill();
        Transform.KillTweens();
        _company.Leave();
        Lie();
        Transform.LocalScale = Size;
    }

    private void Lie() => (Transform.LocalPosition, Transform.LocalRotation) = (Place, Quaternion.AboutZ(Turn));
}
