namespace Framework.Actions;

/// <summary>Shows one of its objects after the other, or a window of several.</summary>
public sealed class ActionGameObjectAnimator : ActionBaseAnimator
{
    public GameObject?[] gameObjects = [];

    /// <summary>How many more are shown next to the present one: after it, or before it when below 0.</summary>
    public int additionalObjects;

    /// <summary>The window goes on at the other end.</summary>
    public bool additionalLoop;

    public override int AnimationStatesCount => gameObjects.Length;

    public override void Display(int newIndex, int newDirection)
    {
        base.Display(newIndex, newDirection);
        animationCycleEnded = false;
        ShowStep();
    }

    protected override void Init()
    {
        if (gameObjects.Length > 0) Display(-1, 0);
        else Log.Info($"{GetType().FullName} No gameobjects set on <b>{Name}</b>", this);
    }

    protected override void ShowStep()
    {
        var shown = random && gameObjects.Length > 0 ? Dice.Shared.Int(gameObjects.Length) : currentIndex;
        for (var i = 0; i < gameObjects.Length; i++)
        {
            if (gameObjects[i].OrNull() is { } state) state.SetActive(i == shown || (!random && IsInWindow(i)));
        }
    }

    private bool IsInWindow(int index)
    {
        var distance = index - currentIndex;
        if (additionalLoop && Math.Abs(additionalObjects) < gameObjects.Length - 1)
        {
            if (additionalObjects > 0 && distance < 0) distance += gameObjects.Length;
            else if (additionalObjects < 0 && distance > 0) distance -= gameObjects.Length;
        }

        return additionalObjects >= 0
            ? distance >= 0 && distance <= additionalObjects
            : distance <= 0 && distance >= additionalObjects;
    }
}
