using Framework.Core;

namespace Framework.Custom;

/// <summary>A pedal: each press lifts the chair to its next height, and from the last to the first.</summary>
[SavedLast]
public sealed class Zorvi3DentistChairLifter : Behaviour, IPutToRest
{
    public float timeToMove = 0.6f;

    /// <summary>Heights in the room.</summary>
    public float[] positions = [];

    public Transform? moveThis;
    public SpriteRenderer? pedal;
    public Sprite? defaultPedal;
    public Sprite? pressedPedal;

    [Saved]
    private int index;

    public void Execute()
    {
        pedal.OrNull()?.Sprite = pressedPedal;
        if (positions.Length == 0 || moveThis.OrNull() is not { } chair) return;

        index = index >= 0 && index + 1 < positions.Length ? index + 1 : 0;
        chair.KillTweens();
        chair.TweenMoveY(positions[index], timeToMove).Ease(Ease.OutSine);
    }

    public void RevertPedal() => pedal.OrNull()?.Sprite = defaultPedal;

    public void PutToRest()
    {
        moveThis.OrNull()?.KillTweens(complete: true);
        RevertPedal();
    }
}
