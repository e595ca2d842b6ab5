/*
 * Runs one cooking session at a time on the food found below ovenSocket. A tap leads to
 * StartCooking, which looks the food up, starts it and subscribes to its two stage events; those
 * handlers raise the oven's own events and ring. The food's timers drive what happens in between,
 * so burnt food leaves the oven on until StopCooking is called. That call drops the food
 * reference, and the next start has to search again.
 */
using Framework.Actions;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>
/// Cooks the food in its socket, switched by its button or, without one, by shutting and opening its door. The food keeps the
/// time; the oven rings when it hears that the food is done, and never stops by itself.
/// </summary>
public sealed class Oven : Behaviour
{
    public Socket? ovenSocket;
    public Clickable? toggleButton;

    /// <summary>Counts only without a button.</summary>
    public Clickable? doorClickable;

    /// <summary>Its first state is the shut door.</summary>
    public ActionBaseAnimator? doorAnimator;

    public AudioClip? workingSound;
    public AudioClip? finnishedSound;

    /// <summary>When the food is burnt.</summary>
    public AudioClip? drasticFinnishedSound;

    public FrameworkEvent BeginCook = new();
    public FrameworkEvent NormalCookEnded = new();
    public FrameworkEvent OverCookEnded = new();
    public FrameworkEvent EndCook = new();

    /// <summary>It was switched on empty.</summary>
    public FrameworkEvent FailedToBegin = new();

    public bool getInactiveFoodItems;

    /// <summary>What it is cooking.</summary>
    public FoodItem? foodItem;

    private AudioController? workingAc;
    private AudioController? indicatorAc;

    public event Action? OnBeginCook;

    public event Action? OnNormalCookEnded;

    public event Action? OnOverCookEnded;

    public event Action? OnEndCook;

    public event Action? OnFailedToBegin;

    public bool isOn { get; private set; }

    public void StartCooking()
    {
        // Must come before the search, which overwrites foodItem: the handlers on the previous
        // food could not be removed afterwards.
        ListenToFood(false);
        if (!FoodItemInside())
        {
            EventPair.RaiseWiredFirst(FailedToBegin, OnFailedToBegin);
            return;
        }

        // Listeners run before isOn turns true; at the end, likewise, EndCook is raised while isOn
        // is not yet cleared but foodItem is already null.
        EventPair.RaiseWiredFirst(BeginCook, OnBeginCook);
        isOn = true;
        foodItem.OrNull()?.StartCooking();
        workingAc.OrNull()?.Play();
        ListenToFood(true);
    }

    public void StopCooking()
    {
        ListenToFood(false);
        foodItem.OrNull()?.StopCooking();
        foodItem = null;
        EventPair.RaiseWiredFirst(EndCook, OnEndCook);
        isOn = false;
        workingAc.OrNull()?.Stop();
        indicatorAc.OrNull()?.Stop();
    }

    /// <summary>
    /// More than a question: it replaces foodItem with what the search finds, null included, so a
    /// call while cooking can change which food StopCooking reaches.
    /// </summary>
    public bool FoodItemInside() => (foodItem = ovenSocket.OrNull()?.GetBelow<FoodItem>(getInactiveFoodItems)) is not null;

    public bool DoorIsClosed() => doorAnimator == null || doorAnimator.currentIndex < 1;

    protected override void WhenStarted()
    {
        workingAc = this.KeepSound(workingSound, loops: true);
        indicatorAc = this.KeepSound(finnishedSound, loops: false);
        if (toggleButton != null) toggleButton.onPointerTap += ToggleButton_onPointerTap;
        else if (doorClickable != null) doorClickable.onPointerTap += DoorClickable_onPointerTap;

        // It was saved while it cooked, and glows as it did then.
        if (foodItem is not null && !isOn) StopCooking();
    }

    protected override void WhenDestroyed()
    {
        ListenToFood(false);
        if (toggleButton != null) toggleButton.onPointerTap -= ToggleButton_onPointerTap;
        if (doorClickable != null) doorClickable.onPointerTap -= DoorClickable_onPointerTap;
    }

    private void ToggleButton_onPointerTap(UpInputData data)
    {
        if (isOn) StopCooking();
        else if (DoorIsClosed()) StartCooking();
    }

    private void DoorClickable_onPointerTap(UpInputData data)
    {
        // Reads the door as it stood before this tap, since the animator is told to move only
        // afterwards. At index 0 it was shut, so the tap opens it and cooking stops; at index 1
        // the tap shuts it and cooking starts.
        if (DoorIsClosed()) StopCooking();
        else StartCooking();
        doorAnimator.OrNull()?.ExecuteRevert();
    }

    private void NormalCookingEnd()
    {
        // One ring per session: the handler takes itself off, while the one for burning stays
        // until its own turn.
        if (foodItem is not null) foodItem.OnCookingEnded -= NormalCookingEnd;
        EventPair.RaiseWiredFirst(NormalCookEnded, OnNormalCookEnded);
        Ring(finnishedSound);
    }

    private void OverCookingEnd()
    {
        if (foodItem is not null) foodItem.OnOvercooked -= OverCookingEnd;
        EventPair.RaiseWiredFirst(OverCookEnded, OnOverCookEnded);
        Ring(drasticFinnishedSound);
    }

    private void Ring(AudioClip? sound)
    {
        if (sound != null) indicatorAc.OrNull()?.Play(sound!, 0);
    }

    private void ListenToFood(bool listen)
    {
        if (foodItem is null) return;

        // Removing first keeps a repeated call from subscribing twice; removing a handler that was
        // not there does nothing.
        foodItem.OnCookingEnded -= NormalCookingEnd;
        foodItem.OnOvercooked -= OverCookingEnd;
        if (!listen) return;

        foodItem.OnCookingEnded += NormalCookingEnd;
        foodItem.OnOvercooked += OverCookingEnd;
    }
}
