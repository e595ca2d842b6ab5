using Framework.Core;
using Framework.Utility;

namespace Content.Common;

/// <summary>Is on or off and stays so: a lamp, a fountain, a curtain, a cupboard. What is wired to it follows.</summary>
[SavedLast]
public class Switch : Behaviour, IPutToRest
{
    public bool IsOn;

    /// <summary>Shown only while it is on.</summary>
    public GameObject[] On = [];

    /// <summary>Shown only while it is off.</summary>
    public GameObject[] Off = [];

    /// <summary>Boards and boxes that are seen, with all they hold, only while it is on.</summary>
    public GameObject[] Inside = [];

    public AudioClip? OnSound;

    public AudioClip? OffSound;

    public FrameworkEvent TurnedOn = new();

    public FrameworkEvent TurnedOff = new();

    /// <summary><see cref="Off"/> begins with doors, lids or drawers that are shut, and <see cref="On"/> with the same ones, open.</summary>
    public Hinge Hinge;

    private Leaf? _leaf;

    private int Leaves => Hinge == Hinge.None ? 0 : Math.Min(Off.Length, On.Length);

    public void Toggle() => Set(!IsOn);

    public void TurnOn() => Set(true);

    public void TurnOff() => Set(false);

    /// <summary>Without its click, for a change that no finger has made.</summary>
    public void SetQuietly(bool on) => Set(on, isHeard: false);

    /// <summary>No door is saved half open.</summary>
    public void PutToRest() => _leaf?.End();

    protected override void WhenCreated()
    {
        if (Hinge != Hinge.None) _leaf = new Leaf(this, Hinge, Off[..Leaves], On[..Leaves], Inside);
        _leaf?.Show(IsOn);
        if (Hinge == Hinge.Upright && Leaves > 1) Get<Clickable>()?.shouldBlockInputBehind += Hides;
        Show(static (part, shown) => part.SetActive(shown));
    }

    // Whatever belongs inside comes to rest in its own first frame.
    protected override void WhenStarted() => CallLater(nameof(ShowInside), 0);

    private void ShowInside() => Inside.SetActive(IsOn);

    /// <summary>Open, two leaves are still touched as one area. Places between them take things.</summary>
    private bool Hides(IBlocker behind) => !IsOn || behind is not Zone;

    private void Set(bool on, bool isHeard = true)
    {
        if (IsOn == on) return;

        IsOn = on;
        Show(PartLists.ComeOrGo);
        if (_leaf is null) Inside.SetActive(on);
        else Turn(_leaf);
        if (isHeard) this.Say(on ? OnSound : OffSound);
        (on ? TurnedOn : TurnedOff).Invoke();
    }

    /// <summary>What is inside is seen as long as there is a gap. Under a lid or in a drawer that is later, and the leaf sees to it.</summary>
    private void Turn(Leaf leaf)
    {
        if (IsOn && !leaf.RaisesBoards) Inside.SetActive(true);
        leaf.Turn(IsOn).OnCompleted(() =>
        {
            Inside.SetActive(IsOn);
            Get<Touchable>()?.FitArea();
        });
    }

    private void Show(Action<GameObject, bool> show)
    {
        for (var i = Leaves; i < Math.Max(Off.Length, On.Length); i++)
        {
            var (off, on) = (i < Off.Length ? Off[i] : null, i < On.Length ? On[i] : null);
            if (off != null) (IsOn ? on : off).TakePlaceOf(IsOn ? off : on);
            else if (on != null) show(on, IsOn);
        }
    }
}
