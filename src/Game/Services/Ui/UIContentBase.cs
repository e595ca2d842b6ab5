using System.Collections;
using HostedDatabaseREST;
using Services.Analytics;

namespace Services.CrossPromo.UI;

/// <summary>Stands for one game of the catalogue: it shows a picture of it, and leads to the game or to its page in the store.</summary>
public class UIContentBase : UIClickable
{
    /// <summary>Of a picture, for each unit of the canvas: enough for a screen with many pixels.</summary>
    private const int MostTexelsPerUnit = 2;

    private const float SecondsBeforeFetch = 0.1f;

    [NotSaved]
    public Image? Image;

    /// <summary>Shows while the first picture is on its way, and from a tap until the sister has come.</summary>
    public UILoading? Loading;

    /// <summary>Has no effect.</summary>
    public bool SetNativeSize;

    private Sprite? _picture;
    private CrossPromoItem? _pictured;

    public CrossPromoItem? Data { get; protected set; }

    /// <summary>It has had a picture.</summary>
    public bool IsLoaded { get; private set; }

    /// <summary>Asked when a picture has come.</summary>
    protected virtual bool MayShow => true;

    public virtual void Setup(CrossPromoItem item) => Data = item;

    /// <summary>In place of one that is still on its way.</summary>
    public virtual void LoadImage(string url, bool show)
    {
        if (url.Length == 0) return;

        StopRoutines();
        StartRoutine(YLoadImage(url, show));
    }

    public void OpenApp()
    {
        if (!ApplicationHandler.IsAppInstalled(Data!.BasicData.bundle))
        {
            UIScreenManager.Instance!.ShowGateOrPopup();
            return;
        }

        ApplicationHandler.OpenApp(Data.BasicData.bundle);
        if (Stage.Current.Device.Launcher.NextGame is not null) StartRoutine(YLeave());
    }

    /// <summary>For the gate alone.</summary>
    public void OpenStoreLink()
    {
        var (device, link) = (Stage.Current.Device, Data!.GetStoreUrl());
        if (!device.Launcher.IsOnServer(link)) return;

        Log.Info(link);
        device.Launcher.OpenLink($"{link}?pid={Uri.EscapeDataString(device.PackageId)}&c=icon&sub1=");
    }

    /// <summary>Shows a picture of <see cref="Data"/>, which is fetched first when the cache lacks it.</summary>
    protected void FetchImage(StorageManager.ContentType type, Func<string> url, Action download)
    {
        StopRoutines();
        if (url() is { Length: > 0 } cached) LoadImage(cached, show: true);
        else StartRoutine(YFetchImage(type, url, download));
    }

    /// <summary>What a tap does.</summary>
    protected void Choose(AnalyticsManager.EventTypes kind)
    {
        var user = AuthenticationManager.Instance!.CurrentUser?.id ?? "";
        AnalyticsParameter[] parameters = kind == AnalyticsManager.EventTypes.SmallBanner ? [] : [new("user_id", user), new("game_id", Data!.BasicData.bundle!)];
        Stage.Current.Outside.Analytics.LogEvent(kind.ToString(), parameters);
        UIScreenManager.Instance!.Selected = this;
        OpenApp();
    }

    protected override void WhenDestroyed()
    {
        FreePicture();
        base.WhenDestroyed();
    }

    /// <summary>The picture of this frame stays until then; the next one is that of the return.</summary>
    private IEnumerator YLeave()
    {
        Loading?.Show();
        yield return Wait.FrameEnd;
        yield return null;

        Loading?.Hide();
    }

    private IEnumerator YFetchImage(StorageManager.ContentType type, Func<string> url, Action download)
    {
        Loading?.Show();
        yield return Wait.Seconds(SecondsBeforeFetch);

        download();
        while (StorageManager.Instance!.IsComing(Data!, type)) yield return null;

        Loading?.Hide();
        LoadImage(url(), show: true);
    }

    private IEnumerator YLoadImage(string url, bool show)
    {
        // Until the new picture is there, a tap means the game of the old one.
        var item = Data!;
        Data = _pictured ?? item;

        // The page may have 200 icons, and most children never open it.
        var page = GetAbove<CPMainScreen>();
        while (page is { IsHidden: true }) yield return null;

        if (!IsLoaded) Loading?.Show();
        var size = ((RectTransform)Image!.Transform).Rect.Size;
        var load = Stage.Current.Outside.Pictures.Read(url[CrossPromoItem.FileScheme.Length..], (int)MathF.Max(size.x, size.y) * MostTexelsPerUnit);
        while (!load.IsCompleted) yield return null;

        Loading?.Hide();
        if (!load.IsCompletedSuccessfully)
        {
            Log.Info("Load error " + load.Exception?.InnerException?.Message);
            yield break;
        }

        Put(load.Result, item);
        if (show && MayShow) Show();
        else Hide();
    }

    private void Put(Texture2D texture, CrossPromoItem item)
    {
        FreePicture();
        Data = _pictured = item;
        _picture = Sprite.Create(texture, new Rect(0, 0, texture.Width, texture.Height), Vector2.Zero, name: item.BasicData.bundle);
        (Image!.Sprite, Image.KeepsAspect, Image.Color) = (_picture, true, Color.White);
        IsLoaded = true;
    }

    private void FreePicture()
    {
        Destroy(_picture?.Texture);
        Destroy(_picture);
    }
}
