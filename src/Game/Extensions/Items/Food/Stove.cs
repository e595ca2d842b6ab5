/*
 * Follows two nested sockets: the stove's own, which holds a pan, and the one inside that pan,
 * which holds food. A pan arriving or leaving goes through Follow, which moves the listeners to
 * the new inner socket; food arriving or leaving goes straight to Take. Take decides from isOn and
 * _cooks whether to stop the old food and start the new, while StartStove and StopStove act on the
 * food already there.
 */
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>One burner. While it is on, the food in the first socket of the pan that stands on it cooks.</summary>
public class Stove : Behaviour
{
    public Socket? stoveSocket;
    public FrameworkEvent BeginCook = new();
    public FrameworkEvent EndCook = new();
    public bool isOn;
    public Socket? fryingPanSocket;
    public FoodItem? foodItem;

    /// <summary>On this visit; the food's own stages are not saved.</summary>
    private bool _cooks;

    public event Action? OnBeginCook;

    public event Action? OnEndCook;

    public void StartStove()
    {
        isOn = true;
        if (foodItem != null) StartCook();
    }

    public void StopStove()
    {
        isOn = false;
        if (foodItem != null) StopCook();
    }

    public void StartCook()
    {
        _cooks = true;
        foodItem.OrNull()?.StartCooking();
        EventPair.RaiseWiredFirst(BeginCook, OnBeginCook);
    }

    public void StopCook()
    {
        _cooks = false;
        foodItem.OrNull()?.StopCooking();
        EventPair.RaiseWiredFirst(EndCook, OnEndCook);
    }

    protected override void WhenCreated()
    {
        if (stoveSocket == null) Log.Warning(GetType().FullName + " without a socket the stove will not work", GameObject);
        stoveSocket.Listen(StoveSocket_onReceivedHandlerBase, StoveSocket_onRemovedHandlerBase);
        fryingPanSocket.Listen(FryingPan_onReceivedHandlerBase, FryingPanSocket_onRemovedHandlerBase);
    }

    protected override void WhenStarted()
    {
        // Follow also resumes cooking after a load: with the same food in place and isOn set,
        // _cooks is still false, so Take starts it again. Without a pan socket, a remembered food
        // is let go, which stops it if the stove is on.
        if (stoveSocket.FirstHeld() is { } pan && pan.GetBelow<Socket>() is { } inside) Follow(inside);
        else if (foodItem is not null) Forget();
    }

    protected override void WhenDestroyed()
    {
        stoveSocket.StopListening(StoveSocket_onReceivedHandlerBase, StoveSocket_onRemovedHandlerBase);
        fryingPanSocket.StopListening(FryingPan_onReceivedHandlerBase, FryingPanSocket_onRemovedHandlerBase);
    }

    private void StoveSocket_onReceivedHandlerBase(Socket socket, SocketHandlerBase? socketHandlerBase)
    {
        if (socketHandlerBase?.GetBelow<Socket>() is { } inside) Follow(inside);
        else Log.Warning(GetType().FullName + " The Frying Pan doesn't have a socket", this);
    }

    private void StoveSocket_onRemovedHandlerBase(Socket socket, SocketHandlerBase? socketHandlerBase) => Forget();

    private void FryingPan_onReceivedHandlerBase(Socket socket, SocketHandlerBase? socketHandlerBase) => Take(socketHandlerBase?.Get<FoodItem>());

    private void FryingPanSocket_onRemovedHandlerBase(Socket socket, SocketHandlerBase? socketHandlerBase) => Take(null);

    private void Follow(Socket? pan)
    {
        // The old pan's listeners go first, or food put into a pan that has left the stove would
        // still cook here.
        fryingPanSocket.StopListening(FryingPan_onReceivedHandlerBase, FryingPanSocket_onRemovedHandlerBase);
        fryingPanSocket = pan;
        fryingPanSocket.Listen(FryingPan_onReceivedHandlerBase, FryingPanSocket_onRemovedHandlerBase);
        Take(pan?.GetBelow<FoodItem>());
    }

    private void Forget() => Follow(null);

    private void Take(FoodItem? food)
    {
        // Must run while foodItem still names the old food. Swapping A for B stops A, which clears
        // _cooks and so lets B start below; the same food reported again leaves _cooks true and is
        // not restarted.
        if (isOn && foodItem is not null && !ReferenceEquals(food, foodItem)) StopCook();
        foodItem = food;
        if (isOn && food is not null && !_cooks) StartCook();
    }
}
