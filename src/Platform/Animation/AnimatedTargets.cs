/*
 * Applies a clip to the objects below a root at a given time. Find resolves each track's path and
 * fills three lists, and Show evaluates the tracks and writes the values to what was found. The
 * lists share their indexes with the clip's arrays, so misses are stored as null, and Find has to
 * run again before another clip is shown.
 */
namespace Platform;

/// <summary>The objects that the tracks of a clip are about, looked up once when the clip starts.</summary>
internal sealed class AnimatedTargets
{
    private readonly List<Transform?> _moved = [];
    private readonly List<IHasColor?> _colored = [];
    private readonly List<IHasSprite?> _pictured = [];

    public void Find(AnimationClip clip, Transform root)
    {
        _moved.Clear();
        _colored.Clear();
        _pictured.Clear();
        foreach (var track in clip.Tracks)
        {
            var target = FindOne(track.Path, root);
            _moved.Add(target);
            // Relies on Red, Green, Blue and Alpha standing next to each other in
            // AnimatedProperty. Other tracks get null, which keeps the indexes in step.
            _colored.Add(track.Property is >= AnimatedProperty.Red and <= AnimatedProperty.Alpha ? target?.Get<IHasColor>() : null);
        }

        foreach (var track in clip.SpriteTracks) _pictured.Add(FindOne(track.Path, root)?.Get<IHasSprite>());
    }

    public void Show(AnimationClip clip, float time)
    {
        // Tracks may have been added since the clip started.
        for (var i = 0; i < clip.Tracks.Length && i < _moved.Count; i++)
        {
            var track = clip.Tracks[i];
            if (track.Curve is { Count: > 0 } curve && _moved[i] is { IsDestroyed: false } target) Show(track.Property, curve.Evaluate(time), target, _colored[i]);
        }

        for (var i = 0; i < clip.SpriteTracks.Length && i < _pictured.Count; i++)
        {
            // At 12 sprites a second, time 0.25 gives place 3; with only three sprites it is held
            // at the last, place 2. A track without sprites sets null.
            if (_pictured[i] is { } pictured && pictured.IsAlive()) pictured.Sprite = clip.SpriteTracks[i].At(time);
        }
    }

    private static Transform? FindOne(string path, Transform root)
    {
        var found = path is "" ? root : root.Find(path);
        if (found is null) Log.WarningOnce($"{root.Name} has no \"{path}\" that its animation moves.", root);
        return found;
    }

    private static void Show(AnimatedProperty property, float value, Transform target, IHasColor? colored)
    {
        switch (property)
        {
            case AnimatedProperty.X:
                // Only one axis is replaced, so tracks for X and Y can move the same object
                // together.
                target.LocalPosition = target.LocalPosition with { x = value };
                break;
            case AnimatedProperty.Y:
                target.LocalPosition = target.LocalPosition with { y = value };
                break;
            case AnimatedProperty.Rotation:
                target.LocalRotation = Quaternion.AboutZ(value);
                break;
            case AnimatedProperty.Scale:
                // Overwrites all three axes, so a ScaleX or ScaleY track on the same object only
                // counts if it comes later in the clip.
                target.LocalScale = new Vector3(value, value, value);
                break;
            case AnimatedProperty.ScaleX:
                target.LocalScale = target.LocalScale with { x = value };
                break;
            case AnimatedProperty.ScaleY:
                target.LocalScale = target.LocalScale with { y = value };
                break;
            case AnimatedProperty.Active:
                target.GameObject.SetActive(value > 0.5f);
                break;
            default:
                if (colored is not null && colored.IsAlive()) colored.Color = Dyed(colored.Color, property, value);
                break;
        }
    }

    /// <summary>
    /// The last arm stands for Alpha: Show gets here only with a colour target, which Find looks up
    /// for the four channels alone.
    /// </summary>
    private static Color Dyed(Color color, AnimatedProperty channel, float value) => channel switch
    {
        AnimatedProperty.Red => color with { r = value },
        AnimatedProperty.Green => color with { g = value },
        AnimatedProperty.Blue => color with { b = value },
        _ => color.WithAlpha(value),
    };
}
