/// <summary>The pictures with which a game dresses its start and its pop-ups.</summary>
public class UITextureSelector : DataAsset
{
    public UIPopupTextureSelector PopupTextures = new();

    /// <summary>The title picture.</summary>
    public Sprite? Background;
}

[Serializable]
public class UIPopupTextureSelector
{
    public UITexture? Background;
    public UITexture? ButtonOk;
    public UITexture? ButtonCancel;
}

[Serializable]
public class UITexture
{
    public Sprite? Sprite;
    public Vector3 Position;
}
