using Framework.Core.Sockets;

namespace Content.Common;

/// <summary>Bakes what is behind its shut door. Then a bell rings, and everything is one shade browner.</summary>
[SavedLast]
public class BakingOven : Behaviour
{
    public Socket? Rack;

    public Flip? Door;

    public float Seconds = 2.5f;

    /// <summary>What food looks like after each time.</summary>
    public Color[] Crusts = [];

    /// <summary>Shown while it bakes.</summary>
    public GameObject[] Hot = [];

    public AudioClip? Bell;

    /// <summary>Until the door is opened again.</summary>
    public bool IsDone;

    private float _left;

    protected override void WhenFrame()
    {
        if (Door is { IsOpen: true }) (IsDone, _left) = (false, Seconds);
        var bakes = !IsDone && Door is { IsOpen: false } && Rack is { Count: > 0 };
        Hot.SetActive(bakes);
        if (!bakes || (_left -= Time.Delta) > 0) return;

        IsDone = true;
        this.Say(Bell);
        foreach (var food in Rack!.elements) Brown(food);
    }

    private void Brown(SocketHandlerBase food)
    {
        if (Crusts.Length == 0 || food == null || food.GetBelow<SpriteRenderer>(includeInactive: true) is not { } picture) return;

        picture.Color = Crusts[Math.Min(Array.IndexOf(Crusts, picture.Color) + 1, Crusts.Length - 1)];
    }
}
