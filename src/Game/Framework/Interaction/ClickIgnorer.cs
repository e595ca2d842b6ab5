using Framework.Core.Managers;
using Framework.Core.Sockets;

namespace Framework.Core;

/// <summary>
/// Lets touches inside its colliders pass by certain things to whatever lies behind them: the items of a socket, or what
/// hangs below an object.
/// </summary>
public sealed class ClickIgnorer : Behaviour
{
    public Collider2D[] colliders = [];
    public OperationMode operationMode;

    /// <summary>The socket whose items are passed by; left out, the one of the parent.</summary>
    public Socket? socket;

    public Transform? parent;

    [NotSaved]
    public IInput[]? inputs;

    private InputManager? inputManager;

    public enum OperationMode
    {
        Socket = 0,
        Children = 1,
    }

    /// <summary>Remembers what can be touched on and below this object.</summary>
    public void UpdateInputsFromChildren()
    {
        if (parent == null) parent = Transform;
        inputs = [.. GetAllBelow<IInput>()];
    }

    protected override void WhenStarted()
    {
        if (parent == null) parent = Transform;
        if (ManagerRunner.FindManagerRunner()?.FillManager(ref inputManager) == true) inputManager!.shouldIgnoreIInput += ShouldIgnoreInput;
    }

    protected override void WhenDestroyed()
    {
        ManagerRunner.FindManagerRunner()?.FillManager(ref inputManager);
        if (inputManager != null) inputManager.shouldIgnoreIInput -= ShouldIgnoreInput;
    }

    private bool ShouldIgnoreInput(IInput input, Vector2 position)
    {
        if (!Enabled) return false;

        FindInputs();
        return inputs?.Contains(input) == true && Array.Exists(colliders, collider => collider.Contains(position));
    }

    private void FindInputs()
    {
        if (operationMode == OperationMode.Children)
        {
            inputs = [.. parent!.GetAllBelow<IInput>()];
            return;
        }

        if (socket == null) socket = parent!.Get<Socket>();
        if (socket != null) inputs = [.. socket.elements.OfType<DraggableSocketHandler>().Select(static element => element.draggable).OfType<IInput>()];
    }
}
