/*
 * Lists which members of each drawing component are saved. Each Register call gives SavedKind a
 * function that names the members: those passed to Add belong to every record, those passed to
 * AddIf only to records where their condition holds. A member left out of a record has no value to
 * load, so the component keeps what it started with; a condition should therefore fail only for
 * that starting value.
 */
namespace FastSerializer;

/// <summary>What shows things: renderers, texts, masks and cameras.</summary>
internal static class DrawingKinds
{
    public static void Register()
    {
        // Size is the one member here that may be missing from a record: a zero size is left out.
        SavedKind.Register<SpriteRenderer>(static kind => kind
            .Add(
                renderer => renderer.Color, renderer => renderer.FlipX, renderer => renderer.FlipY, renderer => renderer.Material,
                renderer => renderer.DrawMode, renderer => renderer.SortingLayer, renderer => renderer.SortingOrder,
                renderer => renderer.MaskInteraction, renderer => renderer.Enabled, renderer => renderer.Sprite)
            .AddIf(renderer => renderer.Size != Vector2.Zero, renderer => renderer.Size));
        // The sorting and masking members at the end are left out at zero, so a mesh with
        // SortingOrder 5 and the other two at zero writes only that one of them.
        SavedKind.Register<MeshRenderer>(static kind => kind
            .Add(
                renderer => renderer.LightProbes, renderer => renderer.ReflectionProbes, renderer => renderer.ProbeAnchor,
                renderer => renderer.ShadowCasting, renderer => renderer.ReceivesShadows, renderer => renderer.MotionVectors,
                renderer => renderer.Materials, renderer => renderer.ProbeVolume, renderer => renderer.Enabled)
            .AddIf(renderer => renderer.SortingLayer != 0, renderer => renderer.SortingLayer)
            .AddIf(renderer => renderer.SortingOrder != 0, renderer => renderer.SortingOrder)
            .AddIf(renderer => renderer.MaskInteraction != 0, renderer => renderer.MaskInteraction));
        // Color is given by name with its own getter and setter because it joins two members:
        // StartColor is read and Color is set. A line running from red to blue thus comes back red
        // throughout.
        SavedKind.Register<LineRenderer>(static kind => kind
            .Add(
                line => line.ShadowCasting, line => line.ReceivesShadows, line => line.MayBeOccluded, line => line.MotionVectors,
                line => line.Materials, line => line.Points, line => line.IsInWorldSpace, line => line.IsLoop, line => line.WidthMultiplier)
            // One colour is kept for the whole line.
            .Add("Color", line => (Color32)line.StartColor, (line, color) => line.Color = color)
            .Add(
                line => line.CornerVertices, line => line.CapVertices, line => line.Alignment, line => line.TextureMode,
                line => line.MakesLightingData, line => line.SortingLayerName, line => line.SortingOrder, line => line.LightProbes,
                line => line.ReflectionProbes, line => line.Enabled, line => line.WidthCurve)
            .AddIf(line => line.MaskInteraction != 0, line => line.MaskInteraction));
        SavedKind.Register<TextMesh>(static kind => kind.Add(
            text => text.Text, text => text.OffsetZ, text => text.CharacterSize, text => text.LineSpacing, text => text.Anchor,
            text => text.Alignment, text => text.TabSize, text => text.FontSize, text => text.FontStyle, text => text.IsRichText,
            text => text.Font, text => text.Color));
        // The range members, FrontLayer to BackOrder, are written even when HasRange is false.
        SavedKind.Register<SpriteMask>(static kind => kind.Add(
            mask => mask.AlphaCutoff, mask => mask.HasRange, mask => mask.Enabled, mask => mask.FrontLayer, mask => mask.FrontOrder,
            mask => mask.BackLayer, mask => mask.BackOrder, mask => mask.Sprite));
        // StandsAlone is written only when true, so a record without it means false.
        SavedKind.Register<SortingGroup>(static kind => kind.Add(
            group => group.SortingLayer, group => group.SortingLayerName, group => group.SortingOrder, group => group.Enabled)
            .AddIf(static group => group.StandsAlone, group => group.StandsAlone));
        SavedKind.Register<Camera>(static kind => kind.Add(
            camera => camera.Enabled, camera => camera.IsOrthographic, camera => camera.OrthographicSize, camera => camera.Viewport,
            camera => camera.Depth, camera => camera.NearPlane, camera => camera.FarPlane, camera => camera.Background, camera => camera.Target));
    }
}
