using Framework.ActionModules;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;

namespace Framework.Extensions;

/// <summary>What is dropped from high enough breaks. The shards lie for a while and fade, and the thing comes back where it belongs.</summary>
public sealed class DraggableBreaker : DraggableEventSubscriber, IPutToRest
{
    public ActionModuleSpriteTint fadeModule = new(Color.White.WithAlpha(0), Color.White, recursive: true) { mode = ActionModuleSpriteTint.Mode.AlphaOnly };

    /// <summary>From the whole thing to its shards.</summary>
    public ActionModuleGameObjectSwap objectSwapModule = new();

    public float brokenDuration = 5;
    public float fadeDuration = 0.3f;
    public float minBreakDistance = 1;
    public AudioClip? sound;

    private float _originalY;

    /// <summary>It has been carried, and has not come to rest since.</summary>
    [Saved]
    private bool canBreak;

    /// <summary>It lies broken.</summary>
    [Saved]
    private bool shouldBreak;

    private Transform? Shards => objectSwapModule.swapTargetGameObject.OrNull()?.Transform;

    /// <summary>What it carries breaks with it, if it can.</summary>
    public void Break(bool ignoreMinDistance, bool playSound)
    {
        if (shouldBreak || Owner is not { } item || (!ignoreMinDistance && _originalY - Transform.Position.y < minBreakDistance)) return;
        if (playSound) PlaySound();

        shouldBreak = true;
        objectSwapModule.Execute();
        if (item.draggableRigidbody2D.OrNull() is { } body) body.Simulated = false;

        foreach (var carried in GetAllBelow<DraggableBreaker>(includeInactive: true)) carried.Break(ignoreMinDistance: true, playSound: true);

        Spill(item);
        if (Shards is null)
        {
            FadeModule_OnExecuteEnd();
            return;
        }

        fadeModule.OnExecuteEnd += FadeModule_OnExecuteEnd;
        fadeModule.Execute(Shards, fadeDuration, brokenDuration);
    }

    public void PlaySound() => this.PlayHere(sound);

    /// <summary>Shards are swept up before a save.</summary>
    void IPutToRest.PutToRest()
    {
        if (shouldBreak) FadeModule_OnExecuteEnd();
    }

    protected override void WhenStarted()
    {
        _originalY = Transform.Position.y;
        if (shouldBreak) FadeModule_OnExecuteEnd();
        else Shards?.GameObject.SetActive(false);
    }

    protected override void WhenDestroyed()
    {
        fadeModule.OnExecuteEnd -= FadeModule_OnExecuteEnd;
        base.WhenDestroyed();
    }

    protected override void OnPointerMoved(DragInputData inputData) => canBreak = true;

    protected override void OnDroppedInAir() => _originalY = Transform.Position.y;

    protected override void OnGroundPlaced(PlacementCollider placement) => canBreak = false;

    protected override void OnSocketReceiving(Socket socket) => canBreak = false;

    /// <summary>Until it is known to fall it has no height, whoever takes it from the finger.</summary>
    protected override void OnPointerUp(UpInputData inputData) => _originalY = float.MinValue;

    protected override void OnGroundDropped(Contact contact)
    {
        if (!Enabled || !canBreak) return;

        canBreak = false;

        // What falls while the curtain closes may be coming along.
        if (ManagerRunner.FindManager<RoomManager>() is { NextRoom: not null }) return;

        Break(ignoreMinDistance: false, playSound: true);
    }

    /// <summary>Flowers and food fall out, or they would vanish with the shards.</summary>
    private void Spill(Draggable item)
    {
        foreach (var socket in GetAllBelow<Socket>(includeInactive: true))
        {
            if (!ReferenceEquals(socket.GetAbove<Draggable>(), item)) continue;

            foreach (var held in socket.Transform.Children.Select(static child => child.Get<SocketHandlerBase>()).ToArray())
            {
                if (ReferenceEquals(held?.CurrentSocket, socket) && held.Get<DraggableBreaker>() is null) socket.Evict(held, drop: true);
            }
        }
    }

    private void FadeModule_OnExecuteEnd()
    {
        fadeModule.OnExecuteEnd -= FadeModule_OnExecuteEnd;
        shouldBreak = false;
        if (Shards is { } shards)
        {
            fadeModule.Revert(shards, 0, 0);
            fadeModule.Halt(finish: true);
            objectSwapModule.Revert();
        }

        Owner?.DestroyMe(forever: false, scaleDown: true, deactivate: true);
    }
}
