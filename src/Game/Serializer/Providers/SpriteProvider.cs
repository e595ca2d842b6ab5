namespace FastSerializer;

/// <summary>
/// Sprites: this program's own, or cut again from their picture as the asset database keeps it. Small ones gather on the
/// pages of an atlas while a room loads.
/// </summary>
public sealed class SpriteProvider : WholeAssetProvider
{
    /// <summary>A picture with a longer side than this keeps to itself.</summary>
    private const int LargestSmallSide = 512;

    // Every stage runs on a thread of its own.
    [ThreadStatic]
    private static IntDictionary<OriginalData>? t_uniqueIdentifierToAtlassSprite;

    [ThreadStatic]
    private static AtlassBuilder? t_atlassBuilder;

    private SpriteProvider() : base(10, typeof(Sprite))
    {
    }

    public static SpriteProvider UniqueInstance { get; } = new();

    /// <summary>Takes the small sprites of a load; without one they stay with their pictures.</summary>
    public AtlassBuilder? AtlassBuilder
    {
        get => t_atlassBuilder;
        set => t_atlassBuilder = value;
    }

    /// <summary>
    /// What sprites on atlas pages were read from, by their identifier. Their page is unknown to the database, so they are
    /// written as they were read; and each picture goes to a page only once in a room.
    /// </summary>
    private static IntDictionary<OriginalData> UniqueIdentifierToAtlassSprite => t_uniqueIdentifierToAtlassSprite ??= new(64);

    /// <summary>To be called when a room has been left.</summary>
    public static void ClearCache() => UniqueIdentifierToAtlassSprite.Clear();

    public override string DescribeHeader(SerializationReader reader, out bool hasFields)
    {
        hasFields = false;
        return OriginalData.Read(reader) is { } original ? $"\"{original.Name}\" of #{original.TextureIdentifier}" : "without a picture";
    }

    protected override void WriteHeader(SerializationTree tree, Object asset, int identifier)
    {
        RuntimeAssetDatabase database = tree.GetAssetDatabase();
        var sprite = (Sprite)asset;
        if (UniqueIdentifierToAtlassSprite.TryGetValue(identifier, out OriginalData original))
        {
            original.Write(tree.writer);
        }
        else if (sprite.Texture != null && (sprite.Texture.InstanceId > 0 || database.ContainsObject(sprite.Texture.InstanceId)))
        {
            OriginalData.Of(sprite, database.IdentifierOf(sprite.Texture)).Write(tree.writer);
        }
        else
        {
            tree.writer.WriteInt(0);
        }
    }

    protected override Object? Find(DeserializationTree tree, RuntimeAssetDatabase database, int identifier)
    {
        if (database.GetLocalAsset(identifier) is Sprite local) return local;
        if (OriginalData.Read(tree.reader) is not { } original) return null;
        if (UniqueIdentifierToAtlassSprite.TryGetValue(identifier, out OriginalData known)) return known.Instance;
        if (database.GetLocalAsset(original.TextureIdentifier) is Texture2D shipped) return original.CutFrom(shipped, null);
        if (database.GetDiskAsset(original.TextureIdentifier) is not Texture2D texture) return null;

        if (original.IsBig || AtlassBuilder is null) return original.CutFrom(texture, null);

        Sprite? sprite = original.CutFrom(texture, AtlassBuilder);
        if (sprite != null) UniqueIdentifierToAtlassSprite.Insert(identifier, original with { Instance = sprite });
        return sprite;
    }

    /// <summary>A sprite as files know it.</summary>
    private sealed record OriginalData(
        int TextureIdentifier, string Name, bool IsBig, float PixelsPerUnit, Vector4 Border, Rect Rect, float PivotX, float PivotY)
    {
        public Sprite? Instance { get; init; }

        public static OriginalData Of(Sprite sprite, int textureIdentifier)
        {
            Texture2D texture = sprite.Texture;
            bool isBig = Math.Max(texture.Width, texture.Height) > LargestSmallSide;

            // As fractions of the whole picture, whatever part of it the sprite shows: so they have always been stored.
            float pivotX = sprite.Pivot.x / texture.Width;
            float pivotY = sprite.Pivot.y / texture.Height;
            return new OriginalData(textureIdentifier, sprite.Name, isBig, sprite.PixelsPerUnit, sprite.Border, sprite.Rect, pivotX, pivotY);
        }

        public static OriginalData? Read(SerializationReader reader)
        {
            int textureIdentifier = reader.ReadInt();
            return textureIdentifier == 0 ? null : new OriginalData(
                textureIdentifier,
                reader.ReadStringField() ?? "",
                reader.ReadBool(),
                reader.ReadFloat(),
                reader.ReadVector4(),
                reader.ReadRect(),
                reader.ReadFloat(),
                reader.ReadFloat());
        }

        public void Write(SerializationWriter writer)
        {
            writer.WriteInt(TextureIdentifier);
            writer.WriteString(Name);
            writer.WriteBool(IsBig);
            writer.WriteFloat(PixelsPerUnit);
            writer.WriteVector4(Border);
            writer.WriteRect(Rect);
            writer.WriteFloat(PivotX);
            writer.WriteFloat(PivotY);
        }

        /// <summary>Cuts the sprite from its picture, on a page of the atlas if there is one.</summary>
        public Sprite? CutFrom(Texture2D texture, AtlassBuilder? atlass)
        {
            // The sister has redrawn it larger since it was stored. The old picture is better than none.
            if (Rect is { x: 0, y: 0 } && (Rect.width > texture.Width || Rect.height > texture.Height))
            {
                return (this with { Rect = new Rect(0, 0, texture.Width, texture.Height) }).CutFrom(texture, atlass);
            }

            float pivotX = PivotX * texture.Width / Math.Max(Rect.width, 1);
            float pivotY = PivotY * texture.Height / Math.Max(Rect.height, 1);
            try
            {
                // Also tells whether the rectangle fits the picture.
                Sprite sprite = Sprite.Create(texture, Rect, new Vector2(pivotX, pivotY), PixelsPerUnit, Border, Name);
                return atlass?.CreateSprite(texture, Rounded(Rect), Name, pivotX, pivotY, PixelsPerUnit, Border) ?? sprite;
            }
            catch (ArgumentException)
            {
                Log.Warning(
                    $"!!!!! Can not create sprite from {texture} ID {texture.InstanceId} " +
                    $"Rect: W{Rect.width} H{Rect.height} X{Rect.x} Y{Rect.y} PivotX{PivotX} PivotY{PivotY} " +
                    $"pixelsPerUnit {PixelsPerUnit}. Border X{Border.x} Y{Border.y} Z{Border.z}!!!!!");
                return null;
            }
        }

        private static RectInt Rounded(Rect rect) => new(
            (int)MathF.Round(rect.x), (int)MathF.Round(rect.y), (int)MathF.Round(rect.width), (int)MathF.Round(rect.height));
    }
}
