namespace FastSerializer;

/// <summary>Pictures as the asset database keeps them: their settings, then a PNG file.</summary>
public static class TextureEncoder
{
    /// <summary>A picture that was shipped as PNG is copied as it stands.</summary>
    public static ReadOnlySpan<byte> Serialize(Texture2D texture)
    {
        byte[] png = texture.Png;
        var writer = new SerializationWriter(png.Length + 256);
        writer.OffsetPosition(sizeof(int));
        writer.WriteString(texture.Name);
        writer.WriteInt(texture.Width);
        writer.WriteInt(texture.Height);
        writer.WriteInt(texture.AnisotropicLevel);
        writer.WriteInt((int)texture.WrapU);
        writer.WriteInt((int)texture.WrapV);
        writer.WriteInt((int)texture.WrapW);
        writer.WriteBool(texture.MipCount > 1);
        writer.WriteInt(png.Length);
        writer.WriteIntAt(0, writer.Length);
        writer.Write(png, png.Length);
        return writer.GetBuffer().AsSpan(0, writer.Length);
    }

    /// <summary>The picture, or null when its file is broken.</summary>
    /// <exception cref="DamagedDataException">The data are not whole.</exception>
    public static Texture2D? Deserialize(byte[] data)
    {
        var reader = new SerializationReader(data, data.Length);
        reader.ReadInt();
        string name = reader.ReadStringField() ?? "";

        // The PNG knows its size best.
        reader.OfsetPosition(2 * sizeof(int));
        int anisotropicLevel = reader.ReadInt();
        var wrapU = (TextureWrap)reader.ReadInt();
        var wrapV = (TextureWrap)reader.ReadInt();
        var wrapW = (TextureWrap)reader.ReadInt();
        bool hasMipmaps = reader.ReadBool();
        byte[] png = reader.ReadByteArrayField() ?? [];

        var texture = new Texture2D(1, 1, hasMipmaps)
        {
            Name = name,
            AnisotropicLevel = anisotropicLevel,
            WrapU = wrapU,
            WrapV = wrapV,
            WrapW = wrapW,
        };
        return texture.Load(png) ? texture : null;
    }
}
