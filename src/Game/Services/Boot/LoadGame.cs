/*
 * Runs two chains of routines that meet in one flag. WhenStarted leads through Begin to Load,
 * which fetches the scene but holds it back, counts the progress up to 100 and then sets
 * _isMainSceneLoaded. The permission event leads through AllowSceneActivation to WaitForSceneLoad,
 * which starts the services, waits for that flag and lets the scene in. Either chain may get there
 * first.
 */
using System.Collections;
using Framework.Core;
using Services;
using Services.Permissions;

/// <summary>
/// Shows the title picture while the game scene loads. That scene comes when it is ready and the game may use the storage,
/// whichever is later; the services start with the permission.
/// </summary>
public class LoadGame : Behaviour
{
    public SpriteRenderer? Background;

    [NotSaved]
    public TextLabel? ProgressText;

    public RectTransform? ProgressImage;

    /// <summary>Of the progress picture, in degrees a second.</summary>
    public float Rotation = 8;

    public int SceneToLoad = 1;

    /// <summary>In whole percent.</summary>
    public float Progress;

    /// <summary>
    /// Set only after the count has run to 100, not as soon as the scene is ready, so the
    /// activation waits for the count too.
    /// </summary>
    private bool _isMainSceneLoaded;
    private SceneLoad? _asyncLoading;
    private Routine? _loading;
    private Routine? _activation;
    private float _angle;

    protected override void WhenCreated()
    {
        if (Background.OrNull() is not { } background) Log.Error("Background sprite is not assigned", this);
        else if (GameInformations.Instance?.UITextures?.Background is not { } title) Log.Error("GameInformations.Instance.UITextures.Background is not assigned", this);
        else background.Sprite = title;
    }

    protected override void WhenStarted() => StartRoutine(Begin());

    protected override void WhenFrame()
    {
        _angle += Rotation * Time.Delta;
        if (ProgressImage.OrNull() is { } picture) picture.Rotation = Quaternion.AboutZ(_angle);
        if (Stage.Current.Input.BackPressed) Overlays.CloseLast();
    }

    private IEnumerator Begin()
    {
        // Subscribed before the wait below, so that a permission that comes during it is not
        // missed.
        PermissionHandler.Instance!.OnRequestCompleted += PermissionManager_OnRequestCompleted;
        yield return Wait.FrameEnd;

        _loading?.Stop();
        _loading = StartRoutine(Load());
    }

    private IEnumerator Load()
    {
        yield return null;

        _asyncLoading = Stage.Current.Scenes.Replace(SceneToLoad);
        Log.Info($"Loading scene with index: {SceneToLoad}");
        // Set before the loop first yields, so that the scene cannot take over before
        // WaitForSceneLoad lets it in.
        _asyncLoading.MayActivate = false;
        while (_asyncLoading.Progress is var read and < SceneLoad.Ready)
        {
            Progress = (int)(read * 100);
            ShowProgress();
            yield return null;
        }

        // The rest is counted by the clock, at a whole unit a second: from 0.5, a frame of 0.25
        // seconds gives 0.75 and a Progress of 75. The cap at 1 makes the last step exactly 100.
        for (var eased = _asyncLoading.Progress; eased < 1;)
        {
            eased = MathF.Min(eased + Time.Delta, 1);
            Progress = (int)(eased * 100);
            yield return null;
        }

        ShowProgress();
        _isMainSceneLoaded = true;
        _loading = null;
    }

    private void ShowProgress()
    {
        if (ProgressText.OrNull() is { } label) label.Text = $"{(int)Progress}%";
    }

    private void PermissionManager_OnRequestCompleted(object sender)
    {
        Log.Info("### Load Game. Permission granted.");
        // One answer is enough: a later one would start the services again.
        PermissionHandler.Instance!.OnRequestCompleted -= PermissionManager_OnRequestCompleted;
        AllowSceneActivation();
    }

    private void AllowSceneActivation()
    {
        Stage.Current.Resources.FreeUnused();
        _activation?.Stop();
        _activation = StartRoutine(WaitForSceneLoad());
    }

    private IEnumerator WaitForSceneLoad()
    {
        StartServices();
        yield return Wait.Until(() => _isMainSceneLoaded);

        _asyncLoading?.MayActivate = true;
    }

    private void StartServices()
    {
        try
        {
            ServicesManager.Instance!.Initialize();
        }
        catch (Exception error)
        {
            // The rooms need none of them.
            Log.Error(error, this);
        }
    }
}
