using System.Collections;
using Framework.ActionModules;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Bite after bite, for as long as it is held before a mouth.</summary>
public sealed partial class FoodItem
{
    /// <summary>Seconds from the last bite until it is gone.</summary>
    private const float destroyDelay = 0.5f;

    private readonly ActionModuleParticleSystemControl _eatParticleSystem = new();

    /// <summary>Between two who stand close there are two.</summary>
    private readonly List<Socket> _mouths = [];

    private bool _isOverSocket;
    private bool _ate;
    private Routine? _eating;
    private AudioController? _audioController;

    public event Action? OnConsuming;

    public event Action? OnConsumed;

    public event Action<Transform>? OnSendConsumingTarget;

    /// <summary>Whether a mouth would get anything of it now.</summary>
    public bool CanBeEaten => IsServed && !IsLeftOver;

    private bool IsServed => Enabled && _animator != null && !_ate && (!isPlated || _plateSocket != null);

    private bool IsLeftOver => stopOnLastState && BiteState == _animator!.AnimationStatesCount - 1;

    /// <summary>Starts to eat, unless that has begun before this mouth.</summary>
    public void Consume()
    {
        if (_eating is not null) return;

        _isOverSocket = true;
        _eating = StartRoutine(IE_Consume());
    }

    /// <summary>Shows the next bite. For designers to wire.</summary>
    public void Consume(bool auto) => _animator.OrNull()?.Execute();

    /// <summary>One bite.</summary>
    public void DispatchConsumingEvent()
    {
        if (!Enabled || _animator == null) return;

        PlaySound();
        if (IsLeftOver)
        {
            _ate = true;
            return;
        }

        EventPair.Raise(OnConsuming, consuming);
        PlayEatingParticle();
        UpdateCondiments();
        AwaitClearing();
    }

    public void DestroyDraggable()
    {
        if (Owner is not { } draggable) return;

        StopCooking();
        draggable.DestroyMe(forever: GameObject.HideFlags == DoNotSave, scaleDown: true, deactivate: true);

        // Else it would wait on its plate, unseen, and go wherever that goes.
        if (_socketHandler is { InSocket: false }) this.SetNullParent();
        if (respawnFull) _animator.OrNull()?.Display(0, 1);
    }

    /// <summary>Every bite sounds like its first.</summary>
    public void PlaySound()
    {
        if (_audioController == null)
        {
            var isCustom = consumeSound == DefaultConsumeSounds.Custom;
            var kind = isCustom ? null : SoundManager.GetSoundManager()?.GetFoodSoundData(consumeSound);
            _audioController = this.KeepSound(isCustom ? customConsumeSound : kind?.GetClip(), loops: false);
            _audioController?.Volume = kind?.volume ?? 1;
        }

        _audioController?.Play();
    }

    public bool PlayEatingParticle() => PlayParticles(eatPSEntity, _eatParticleSystem);

    protected override void OnSocketEnter(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (!socket.IsMouth()) return;

        _mouths.Add(socket);
        if (_isOverSocket || !IsServed) return;

        PlayEatingParticle();
        _isOverSocket = true;
        sendConsumeTarget?.Invoke(socket.Transform);
        OnSendConsumingTarget?.Invoke(socket.Transform);
        CallLater(nameof(Consume), IsFull ? hoveringTime / 2 : hoveringTime);
    }

    protected override void OnSocketExit(Socket socket, ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        _mouths.Remove(socket);
        if (!Enabled || !socket.IsMouth()) return;

        sendConsumeTarget?.Invoke(socket.Transform);
        if (_mouths.Count == 0) StopEating();
        else OnSendConsumingTarget?.Invoke(_mouths[0].Transform); // it eats on
    }

    private IEnumerator IE_Consume()
    {
        while (!_ate && _isOverSocket)
        {
            DispatchConsumingEvent();
            yield return Wait.Seconds(hoveringTime);
        }
    }

    /// <summary>From the last bite on, whose picture comes only later.</summary>
    private void AwaitClearing()
    {
        CancelCall(nameof(ClearLeftover));
        if (leftoverLasts > 0) CallLater(nameof(ClearLeftover), leftoverLasts);
    }

    private void ClearLeftover()
    {
        if (_animator != null && IsLeftOver) DestroyDraggable();
    }

    private void StopEating()
    {
        CancelCall(nameof(Consume));
        _eating?.Stop();
        _mouths.Clear();
        (_eating, _isOverSocket) = (null, false);
    }

    private void Animator_OnAnimationEnd(object sender, int index, int length)
    {
        EventPair.Raise(OnConsumed, consumed);
        _ate = true;
        if (stopOnLastState) DestroyDraggable();
        else CallLater(nameof(DestroyDraggable), destroyDelay);
    }
}
