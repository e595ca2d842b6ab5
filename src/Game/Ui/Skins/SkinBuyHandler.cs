namespace Framework.Core.Skins;

/// <summary>Notes looks that are bought here for a sister game. The notes last as long as the visit: no game reads them.</summary>
public class SkinBuyHandler : Behaviour
{
    public SkinTag[] skinTags = [];

    /// <summary>The sister's room that they are for.</summary>
    public string roomName = "Z1Ap1KidsBedroom";

    private SkinBoughtInfo[] _skinInfos = [];

    public IReadOnlyList<SkinBoughtInfo> Bought => _skinInfos;

    public void BuySkin(SkinTag skinTag, string goToRoomName, bool autosave)
    {
        _skinInfos = [.. _skinInfos, new SkinBoughtInfo(skinTag.Name, goToRoomName, Stage.Current.Device.PackageId)];
        if (autosave) SaveSkins();
    }

    /// <summary>The games have agreed on no way to write them down, so this keeps nothing.</summary>
    public void SaveSkins()
    {
    }

    /// <summary>Nothing was kept that could be forgotten.</summary>
    public void ResetSkins()
    {
    }

    /// <summary>Never: see <see cref="SaveSkins"/>.</summary>
    public bool IsSkinInJson(SkinTag skinTag) => false;

    protected override void WhenStarted()
    {
        foreach (var skinTag in skinTags) BuySkin(skinTag, roomName, autosave: true);
    }
}

[Serializable]
public class SkinBoughtInfo
{
    public string? skinTag;
    public string? goToRoom;

    /// <summary>The game in which it was bought.</summary>
    public string? bundleId;

    public SkinBoughtInfo()
    {
    }

    public SkinBoughtInfo(string skinTag, string goToRoom, string bundleId) => (this.skinTag, this.goToRoom, this.bundleId) = (skinTag, goToRoom, bundleId);
}
