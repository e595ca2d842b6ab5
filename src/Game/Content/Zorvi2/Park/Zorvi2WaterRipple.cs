/*
 * Gives each floater that has a collider a ripple behind and one before it, as far as the
 * templates are set, and takes them away when it leaves. The socket events drive this:
 * SocketReceive leads to Execute, SocketRemove to Release. The list pss pairs a floater with its
 * ripples, so it can hold two entries for one floater. A character's menu is off while it floats,
 * and comes back on release and briefly in PutToRest.
 */
using Framework.Core;
using Framework.Core.FlatLight;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>Ripples behind and before whatever floats in the sockets of a pond. Swimmers have no ring of moods.</summary>
public sealed class Zorvi2WaterRipple : Behaviour, IPutToRest
{
    /// <summary>The smallest and the largest ripple.</summary>
    public Vector2 minMaxSize;

    /// <summary>From half the width of a thing to the size of its ripples.</summary>
    public float sizeModifier;

    public Socket?[] sockets = [];
    public GameObject? backParticle;
    public GameObject? frontParticle;

    private readonly List<(SocketHandlerBase Floater, GameObject Ripple)> pss = [];

    private IEnumerable<SocketHandlerBase> Floaters => sockets.SelectMany(static socket => socket.OrNull()?.elements ?? []).Where(static floater => floater != null);

    /// <summary>Swimmers are saved with their rings: the drawer may fetch them from anywhere.</summary>
    public void PutToRest()
    {
        SetMenusActive(true);
        // Floaters is read anew when the timer ends, so whoever has left by then keeps the menu
        // on.
        this.TweenTimer(0).OnCompleted(() => SetMenusActive(false));
    }

    void IPutToRest.LetGoOf(GameObject leaving)
    {
        // Tests descent, since a floater may sit deep inside the thing that leaves.
        foreach (var floater in Floaters.Where(floater => floater.Transform.IsChildOf(leaving.Transform))) Release(floater);
    }

    protected override void WhenStarted()
    {
        foreach (var socket in sockets) socket.Watch(SocketReceive, SocketRemove);
    }

    protected override void WhenDestroyed()
    {
        foreach (var socket in sockets) socket.StopListening(SocketReceive, SocketRemove);
        foreach (var (_, ripple) in pss) Destroy(ripple);
    }

    private void SocketReceive(Socket place, SocketHandlerBase? floater)
    {
        if (floater is not null) Execute(place, floater);
    }

    private void SocketRemove(Socket place, SocketHandlerBase? floater) => Release(floater);

    private void Execute(Socket place, SocketHandlerBase floater)
    {
        // Stands before the checks, so a character without a collider, or one received twice,
        // loses its menu too.
        floater.Get<CharacterController>()?.SetMenuActive(false);
        if (floater.Get<Collider2D>() is not { } shape || pss.Exists(entry => entry.Floater == floater)) return;

        var order = place.Get<SortingGroup>()?.SortingOrder ?? 0;
        // With a half width of 0.5 and a sizeModifier of 2 the size is 1; limits of 0.3 and 0.8
        // bring it down to 0.8.
        var size = Maths.Limit(shape.WorldBounds.extents.x * sizeModifier, minMaxSize.x, minMaxSize.y);
        // A place of order 10 gets ripples at 9 and 12; one without a sorting group counts as 0,
        // giving -1 and 2.
        AddRipple(backParticle, place, floater, order - 1, size);
        AddRipple(frontParticle, place, floater, order + 2, size);
    }

    private void AddRipple(GameObject? template, Socket place, SocketHandlerBase floater, int order, float size)
    {
        if (template == null) return;

        // A swimmer's own place is that of the feet, far below the water.
        var floats = floater.Get<CharacterController>() is null ? floater.Transform : place.Transform;
        var ripple = Copy(template!, floats.Position, template.Transform.Rotation, GameObject.Scene);
        (ripple.Name, ripple.HideFlags) = ($"Ripple of {floater.Name}", DoNotSave);
        ripple.Get<FlatLightPS>()?.Refresh();
        ripple.Get<SortingGroup>()?.SortingOrder = order;
        ripple.Get<ParticleSystem>()?.StartSize = size;
        pss.Add((floater, ripple));
    }

    private void Release(SocketHandlerBase? floater)
    {
        // Compared by reference, which still finds the entries of a floater that has been
        // destroyed. The ripples go before their entries, as the list is the only way to them.
        foreach (var (_, ripple) in pss.Where(entry => ReferenceEquals(entry.Floater, floater))) Destroy(ripple);
        pss.RemoveAll(entry => ReferenceEquals(entry.Floater, floater));
        floater.OrNull()?.Get<CharacterController>()?.SetMenuActive(true);
    }

    private void SetMenusActive(bool active)
    {
        foreach (var floater in Floaters) floater.Get<CharacterController>()?.SetMenuActive(active);
    }
}
