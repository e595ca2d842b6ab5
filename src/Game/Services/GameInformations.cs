using Services.CrossPromo;

/// <summary>What tells one game of the family from the others. Each names its own in its <c>game.json</c>.</summary>
public class GameInformations : DataAsset
{
    /// <summary>Names the family's folder, as the save manager's group does.</summary>
    public string AppGroup = "";

    /// <summary>The name of this game's street, on the server and in the cache.</summary>
    public string DatabaseStreetURL = "";

    /// <summary>In the catalogue and in the user's record.</summary>
    public int GameId;

    [NotSaved]
    public CrossPromoManager.ApplicationStore Store;

    public string AttributionId = "";
    public string Version = "";

    /// <summary>Stamped by the build step.</summary>
    public long DateOfBuild;

    public UITextureSelector? UITextures;

    public static GameInformations? Instance
    {
        get
        {
            var stage = Stage.Current;
            if (stage.Scenes.Game?.Information is { Length: > 0 } name && stage.Resources.Get<GameInformations>(name) is { } found) return found;

            Log.Error("Can't find GameInformations.asset in Resources!!!");
            return null;
        }
    }

    public DateTime BuildDate => DateTime.FromBinary(DateOfBuild);

    /// <summary>Once they have been handed out, the pictures of the start are nobody's but their users'.</summary>
    public void ReleaseTextures()
    {
        if (UITextures is not { } textures) return;

        textures.Background = null;
        textures.PopupTextures = new UIPopupTextureSelector();
    }
}
