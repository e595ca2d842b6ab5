namespace Platform;

/// <summary>The states that an animator can be in, each with its clip, and what leads from one to the other.</summary>
public sealed class AnimatorController : DataAsset
{
    /// <summary>The first one starts by itself. One without a clip waits for what comes.</summary>
    public AnimatorState[] States { get; set; } = [];

    /// <summary>The first one that fits is taken.</summary>
    public AnimatorTransition[] Transitions { get; set; } = [];

    /// <summary>What parameters are as long as nobody has set them; those not listed are 0.</summary>
    public AnimatorParameter[] Parameters { get; set; } = [];

    internal AnimatorState? Find(string name) => Array.Find(States, state => state.Name == name);
}

[Serializable]
public sealed class AnimatorState
{
    public string Name { get; set; } = "";

    public AnimationClip? Clip { get; set; }

    public float Speed { get; set; } = 1;

    /// <summary>The state that follows when the clip has played; empty to stay at its end.</summary>
    public string Next { get; set; } = "";
}

[Serializable]
public sealed class AnimatorTransition
{
    /// <summary>Empty for any state.</summary>
    public string From { get; set; } = "";

    public string To { get; set; } = "";

    /// <summary>A trigger or another parameter.</summary>
    public string Parameter { get; set; } = "";

    public AnimatorTest Test { get; set; }

    /// <summary>What the parameter is compared with.</summary>
    public float Value { get; set; }
}

public enum AnimatorTest
{
    /// <summary>The trigger was set; taking the transition uses it up.</summary>
    Triggered,
    Above,
    Below,
    Equal,
}

[Serializable]
public sealed class AnimatorParameter
{
    public string Name { get; set; } = "";

    public float Value { get; set; }
}
