namespace Platform;

/// <summary>
/// The sheet that screen controls lie on. It stands in the world like everything else, so that a card of a menu can be
/// compared and swapped with a thing in the room. The usual one hangs right before the camera and goes wherever it looks.
/// </summary>
[Needs(typeof(RectTransform)), Needs(typeof(SortingGroup))]
public sealed class Canvas : Behaviour
{
    /// <summary>How many of its units a picture shows one unit of the world with.</summary>
    internal const float UnitsPerPictureUnit = 100;

    /// <summary>Off for a canvas that has its own place in the room, such as a signature pad.</summary>
    public bool FollowsCamera { get; set; } = true;

    /// <summary>The camera that it is seen and touched through; null is the main camera.</summary>
    public Camera? EventCamera { get; set; }

    /// <summary>
    /// What surely fits on the screen, in canvas units. One that follows the camera is as large as the view, and at least
    /// this large in both directions.
    /// </summary>
    public Vector2 DesignSize { get; set; } = new(1024, 768);

    /// <summary>How far before the camera it hangs.</summary>
    public float Distance { get; set; } = 5;

    internal Camera? Viewer => EventCamera.OrNull() ?? Camera.Main;

    internal bool IsOutermost => Transform.Parent?.GameObject.GetAbove<Canvas>() is null;

    /// <summary>Brings places and sizes up to date at once instead of before the next drawing.</summary>
    public void Rebuild()
    {
        Follow();
        foreach (var layout in GetAllBelow<LayoutGroup>()) layout.LayOut();
    }

    /// <summary>What hangs before the player's eyes is in no mirror and on no photograph.</summary>
    internal bool IsShownBy(Camera camera) => !FollowsCamera || ReferenceEquals(camera, Viewer);

    /// <summary>Hangs itself before the camera and fills its view.</summary>
    internal void Follow()
    {
        if (!FollowsCamera || Viewer is not { } camera || Transform is not RectTransform sheet) return;

        var height = 2 * MathF.Max(camera.OrthographicSize, 1e-4f);
        var view = new Vector2(height * camera.Aspect, height);
        var scale = MathF.Min(view.x / MathF.Max(DesignSize.x, 1), view.y / MathF.Max(DesignSize.y, 1));

        sheet.SizeDelta = view / scale;
        sheet.Pivot = new Vector2(0.5f, 0.5f);
        sheet.Rotation = camera.Transform.Rotation;
        sheet.Position = camera.Transform.Position + camera.Transform.Rotation * Vector3.Forward * Distance;
        var outer = sheet.Parent?.WorldScale.x ?? 1;
        sheet.LocalScale = Vector3.One * (outer == 0 ? scale : scale / outer);
    }

    private protected override void WhenAttached() => Stage.Current.Ui.Canvases.Add(this);

    private protected override void WhenDetached() => Stage.Current.Ui.Canvases.Remove(this);
}
