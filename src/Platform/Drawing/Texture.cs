namespace Platform;

/// <summary>Something that surfaces can show: a picture, or what a camera draws into memory.</summary>
public abstract class Texture : Object
{
    private TextureWrap _wrapU = TextureWrap.Clamp;
    private TextureWrap _wrapV = TextureWrap.Clamp;

    public abstract int Width { get; }

    public abstract int Height { get; }

    /// <summary>What lies beside the picture, for surfaces that reach beyond its left and right edge.</summary>
    public TextureWrap WrapU
    {
        get => _wrapU;
        set
        {
            if (_wrapU == value) return;

            _wrapU = value;
            WhenWrapChanged();
        }
    }

    /// <summary>What lies above and below the picture.</summary>
    public TextureWrap WrapV
    {
        get => _wrapV;
        set
        {
            if (_wrapV == value) return;

            _wrapV = value;
            WhenWrapChanged();
        }
    }

    /// <summary>Stored with the picture; a flat picture has no depth to repeat in.</summary>
    public TextureWrap WrapW { get; set; } = TextureWrap.Clamp;

    /// <summary>Stored with the picture; nothing in a flat world is seen at a slant.</summary>
    public int AnisotropicLevel { get; set; } = 1;

    /// <summary>Where drawing finds the pixels; a page of none as long as the picture has not been unpacked.</summary>
    internal abstract PagePlace Place { get; }

    private protected virtual void WhenWrapChanged()
    {
    }
}

public enum TextureWrap
{
    Repeat = 0,
    Clamp = 1,
    Mirror = 2,
    MirrorOnce = 3,
}
