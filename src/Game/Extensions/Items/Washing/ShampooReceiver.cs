using Framework.Core.Sockets;

namespace Framework.Extensions;

/// <summary>A head that foams for a while when it gets shampoo, unless something is put on it.</summary>
public class ShampooReceiver : Behaviour, IShampooInteractor
{
    /// <summary>Seconds until the foam begins to fade.</summary>
    public const float SHAMPOO_PS_DURATION = 10;

    public ShapedParticleSystemPlayer shampooHandler = new();

    /// <summary>No foam comes while it shows nothing.</summary>
    public SpriteRenderer? spriteRenderer;

    /// <summary>Has to be empty.</summary>
    public Socket? receivingSocket;

    /// <summary>Have to be empty too, and what arrives in them ends the foam.</summary>
    public Socket?[] interruptingSockets = [];

    /// <summary>The foam fills its outline.</summary>
    public PolygonCollider2D? shapeCollider;

    private bool IsCovered => Array.Exists(interruptingSockets, static socket => socket.OrNull() is { Count: > 0 });

    public virtual bool CanApplyShampoo() => !IsCovered && receivingSocket.OrNull() is not { Count: > 0 };

    /// <summary>The foam is the head's own, so it stays when the bottle goes.</summary>
    public virtual void PlayShampooParticles(ParticleSystemEntity? entity)
    {
        if (shampooHandler.particleEntity.OrNull() is not { IsPlaying: false } foam || IsCovered) return;

        if (spriteRenderer.OrNull()?.Sprite == null)
        {
            Log.Warning($"{GetType().FullName} null sprite for shampoo shape. PS will not be played!{Name}", this);
            return;
        }

        if (entity != null) foam.TakeLookOf(entity!);
        foam.SetEmissionAndShape();
        shampooHandler.PlayParticle(shapeCollider);
        CancelCall(nameof(StopShampooParticlesInvoke));
        CallLater(nameof(StopShampooParticlesInvoke), SHAMPOO_PS_DURATION);
    }

    public virtual void StopShampooParticles(bool instant)
    {
        // Most heads never foam, and need no particles built just to stop them.
        if (shampooHandler.particleEntity.OrNull()?.PresentSystem is not null) shampooHandler.StopParticle(instant, this);
    }

    public virtual void CancelStopShampooParticles() => shampooHandler.CancelStopParticle();

    protected override void WhenStarted()
    {
        if (shapeCollider == null) shapeCollider = Get<PolygonCollider2D>();
        foreach (var socket in interruptingSockets) socket?.onReceivedHandlerBase += Socket_onReceivedHandlerBase;
    }

    protected override void WhenDestroyed()
    {
        foreach (var socket in interruptingSockets) socket?.onReceivedHandlerBase -= Socket_onReceivedHandlerBase;
    }

    /// <summary>On somebody who has been put into the drawer, nothing can fade.</summary>
    private void StopShampooParticlesInvoke() => StopShampooParticles(instant: !IsActiveAndEnabled);

    private void Socket_onReceivedHandlerBase(Socket socket, SocketHandlerBase? handler)
    {
        // A hat that is only held there may yet be taken away.
        if (handler.OrNull()?.IsPreview() == true) return;

        CancelCall(nameof(StopShampooParticlesInvoke));
        StopShampooParticles(instant: true);
    }
}

/// <summary>What a bottle knows of a head.</summary>
public interface IShampooInteractor
{
    bool CanApplyShampoo();

    /// <param name="entity">What the foam is to look like.</param>
    void PlayShampooParticles(ParticleSystemEntity? entity);

    void StopShampooParticles(bool instant);

    void CancelStopShampooParticles();
}
