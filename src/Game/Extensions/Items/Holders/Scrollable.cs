using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Lays its children out in a row or a column and shows a few of them at a time, to be leafed through.</summary>
public sealed partial class Scrollable : Behaviour
{
    /// <summary>By then a socket has finished with what came or went.</summary>
    private const float RebuildDelay = 0.01f;

    public FrameworkEvent Scrolling = new();
    public FrameworkEvent Scrolled = new();
    public FrameworkEvent Previous = new();
    public FrameworkEvent Next = new();
    public ScrollType scrollType;

    /// <summary>From one place to the next; the first is at its own.</summary>
    public float spacing = 0.5f;

    /// <summary>So many are shown.</summary>
    public int items = 1;

    /// <summary>So many further with each page.</summary>
    public int scroll = 1;

    /// <summary>The first that is shown.</summary>
    public int current;

    public bool loop;
    public EmptySockets emptySockets;
    public AnimationCurve? ease = AnimationCurve.EaseInOut(0, 0, 1, 1);
    public AudioClip? scrollStart;
    public AudioClip? scrollStop;
    public float scrollVolume;
    public List<Module> modules = [];

    [Saved]
    private bool firstStart = true;

    [Saved]
    private bool isScrolling;

    public float duration = 0.5f;

    private Socket[] containerSockets = [];
    private bool lastScrollWasNext;
    private bool _awaitsRebuild;

    public event Action? OnScrolling;
    public event Action? OnScrolled;

    /// <summary>Tells whether the end is near.</summary>
    public event Action<bool>? OnNext;

    /// <summary>Tells whether this is the first page.</summary>
    public event Action<bool>? OnPrevious;

    public enum ScrollType
    {
        Horizontal = 0,
        Vertical = 1,
    }

    /// <summary>What becomes of children that are sockets with nothing in them.</summary>
    public enum EmptySockets
    {
        Show = 0,

        /// <summary>Left out and switched off.</summary>
        Hide = 1,

        /// <summary>Left out and left alone.</summary>
        Ignore = 2,
    }

    private int LastPage => Math.Max(modules.Count - items, 0);

    /// <summary>Takes its children anew, as soon as nothing slides.</summary>
    public void Init()
    {
        _awaitsRebuild = isScrolling;
        if (_awaitsRebuild) return;

        modules.Clear();

        // Its own sounds hang on it too, for as long as they are heard.
        foreach (var child in Transform.Children.Where(static child => child.GameObject.HideFlags != DoNotSave).ToArray())
        {
            var socket = child.Get<Socket>();
            socket?.TakeStock();
            if (emptySockets == EmptySockets.Show || socket is not { Count: 0 }) modules.Add(new Module { item = child });
            else if (emptySockets == EmptySockets.Hide) child.GameObject.SetActive(false);
        }

        current = Math.Clamp(current, 0, loop && modules.Count > items ? modules.Count - 1 : LastPage);
        ShowPage(current, force: true);
        firstStart = false;
    }

    public void NextPage() => ShowPage(current + scroll, force: false);

    public void PreviousPage() => ShowPage(current - scroll, force: false);

    /// <param name="page">The first to be shown.</param>
    /// <param name="force">Also when that changes nothing.</param>
    public void ShowPage(int page, bool force)
    {
        if (isScrolling) return;
        if (!loop && page > current) page = Math.Min(page, LastPage);
        if (!loop) page = Math.Max(page, 0);
        if (!force && (modules.Count <= items || page == current)) return;

        isScrolling = true;
        var delta = page - current;
        if (delta == 0) LayOut(wraps: false);
        else Slide(delta);

        CallLater(nameof(ScrollComplete), duration);
        page = Wrap(page);
        (lastScrollWasNext, current) = (page > current, page);
        if (delta != 0) this.PlayHere(scrollStart, scrollVolume);

        EventPair.Raise(OnScrolling, Scrolling);
    }

    public void ScrollComplete()
    {
        CancelCall(nameof(ScrollComplete));
        isScrolling = false;
        foreach (var module in modules) module.tweener.Kill(complete: true);

        EventPair.Raise(OnScrolled, Scrolled);
        this.PlayHere(scrollStop, scrollVolume);
        if (lastScrollWasNext) OnNext?.Invoke(current + items >= modules.Count - 1);
        else OnPrevious?.Invoke(current < 1);

        (lastScrollWasNext ? Next : Previous)?.Invoke();
        if (_awaitsRebuild) Init();
    }

    protected override void WhenStarted()
    {
        if (isScrolling && !IsCallPending(nameof(ScrollComplete)))
        {
            // The room was saved with everything on its way.
            LayOut(wraps: loop);
            ScrollComplete();
        }

        containerSockets = [.. Transform.Children.Select(static child => child.Get<Socket>()).OfType<Socket>()];
        if (firstStart || Array.Exists(containerSockets, IsMisplaced)) Init();

        foreach (var socket in containerSockets) socket.Listen(SocketContentChanged, SocketContentChanged);
    }

    protected override void WhenDestroyed()
    {
        foreach (var socket in containerSockets) socket.StopListening(SocketContentChanged, SocketContentChanged);
    }

    /// <summary>It was filled or emptied too shortly before a save, or while the room was loading.</summary>
    private bool IsMisplaced(Socket socket) =>
        emptySockets != EmptySockets.Show && socket.Count > 0 != modules.Exists(module => ReferenceEquals(module.item, socket.Transform));

    private void SocketContentChanged(Socket socket, SocketHandlerBase? socketHandlerBase)
    {
        if (emptySockets != EmptySockets.Show && !IsCallPending(nameof(Init))) CallLater(nameof(Init), RebuildDelay);
    }

    /// <summary>One child that is leafed through.</summary>
    [Serializable]
    public class Module
    {
        public Transform? item;

        [NotSaved]
        internal Tween tweener;

        public void SetActive(bool active) => item.OrNull()?.GameObject.SetActive(active);

        public void Disable() => SetActive(false);
    }
}
