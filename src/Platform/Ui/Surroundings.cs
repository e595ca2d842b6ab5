using Matrix4x4 = System.Numerics.Matrix4x4;

namespace Platform;

/// <summary>What a graphic gets from the controls that it is a part of.</summary>
internal struct Surroundings
{
    private const float OpacityOfUnusable = 0.45f;

    private Button? _button;

    public Canvas? Canvas { get; private set; }

    /// <summary>The canvas or one around it is switched off.</summary>
    public bool IsHidden { get; private set; }

    /// <summary>The part of the world that it may show in; null for all.</summary>
    public Rect? Clip { get; private set; }

    public readonly float Opacity => _button is { IsInteractable: false } ? OpacityOfUnusable : 1;

    public static Surroundings Of(Component part)
    {
        var around = new Surroundings();
        for (var at = part.Transform; at is not null; at = at.Parent)
        {
            foreach (var component in at.GameObject.ComponentList)
            {
                switch (component)
                {
                    case Canvas canvas:
                        around.Canvas ??= canvas;
                        around.IsHidden |= !canvas.Enabled;
                        break;
                    case Button { Enabled: true } button:
                        around._button ??= button;
                        break;
                    // A list may have a frame of its own, which nothing cuts.
                    case ScrollView { Enabled: true } view when at != part.Transform:
                        around.ClipTo(view.WorldArea);
                        break;
                }
            }
        }

        return around;
    }

    /// <summary>Where an object shows: a pressed button gives way with everything on it.</summary>
    public readonly Matrix4x4 PlaceOf(Transform transform) =>
        _button?.Squash is { } squash ? transform.World * squash : transform.World;

    private void ClipTo(Rect area)
    {
        if (Clip is not { } present)
        {
            Clip = area;
            return;
        }

        var min = Vector2.Max(present.Min, area.Min);
        Clip = Rect.FromMinMax(min, Vector2.Max(min, Vector2.Min(present.Max, area.Max)));
    }
}
