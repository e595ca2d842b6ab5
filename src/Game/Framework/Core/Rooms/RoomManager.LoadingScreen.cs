namespace Framework.Core.Managers;

/// <summary>The curtain before every change of rooms.</summary>
public partial class RoomManager
{
    private Graphic[] _loadingScreenMembers = [];
    private bool _startLoadAfter;

    /// <summary>Covers the view while rooms change. Without one they change in sight.</summary>
    public GameObject? LoadingScreen { get; set; }

    /// <summary>Covers the view, and then changes to the room that was asked for.</summary>
    public void ShowLoadingScreen(bool startLoadAfter = true)
    {
        // A pause may cover what a room change has begun to cover; the change still follows.
        _startLoadAfter |= startLoadAfter;
        if (LoadingScreen.OrNull() is not { } screen || _loadingScreenMembers.Length == 0 || _currentRoom is null)
        {
            LoadingScreen.OrNull()?.SetActive(true);
            EndFadeIn();
            return;
        }

        screen.SetActive(true);
        KeepTouchesOff(true);
        FadeTo(1).OnCompleted(EndFadeIn);
    }

    public void HideLoadingScreen()
    {
        _startLoadAfter = false;
        if (LoadingScreen.OrNull() is not { IsActive: true } screen) return;

        if (_loadingScreenMembers.Length == 0) screen.SetActive(false);
        else FadeTo(0).OnCompleted(() => screen.SetActive(false));
    }

    /// <summary>Fingers that still hammer on a door are kept from the next room until its curtain is open.</summary>
    private void KeepTouchesOff(bool off)
    {
        foreach (var member in _loadingScreenMembers) member.TakesHits = off;
    }

    private void CollectLoadingScreen()
    {
        if (LoadingScreen.OrNull() is { } screen) _loadingScreenMembers = [.. screen.GetAllBelow<Graphic>(includeInactive: true)];
        else Log.Warning($"{nameof(RoomManager)}LoadingScreen is not assigned.");

        // They all fade together.
        Stage.Current.Screen.Curtain = _loadingScreenMembers.FirstOrDefault();
    }

    /// <summary>Takes the place of a fade that still runs. The result ends with it.</summary>
    private Tween FadeTo(float alpha)
    {
        foreach (var member in _loadingScreenMembers) member.KillTweens();
        foreach (var member in _loadingScreenMembers[1..]) member.TweenAlpha(alpha, FadeDuration);
        return _loadingScreenMembers[0].TweenAlpha(alpha, FadeDuration);
    }

    private void EndFadeIn()
    {
        if (!_startLoadAfter) return;

        _startLoadAfter = false;
        StartChange();
    }
}
