using System.Collections;
using Framework.Actions;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>A pipe that bursts on the first visit and later by chance, and leaks until it is told that it has been mended.</summary>
public class PipeRepairZone : Behaviour
{
    private const float SecondsPerChance = 180;
    private const float SecondsToBurst = 10;
    private const float SecondsToSpray = 1;
    private const float SecondsHeard = 3;
    private const float SecondsSilent = 8;

    public bool firstTime = true;
    public bool breaked;

    /// <summary>The spray. The repair leaves it to whoever calls that, and so with the tint.</summary>
    [RequiredField]
    public ActionParticleSystemControl? psControl;

    /// <summary>Executed, it shows the burst pipe.</summary>
    public ActionGameObjectSwap? swapTextures;

    /// <summary>Reverted when the water comes.</summary>
    [RequiredField]
    public ActionSpriteTint? tintAction;

    [RequiredField]
    public ActionAudioControl? pipeBreakAc;

    [RequiredField]
    public ActionAudioControl? pipeLeakAc;

    /// <summary>Its zone's <see cref="Zone.SendEnterExitTarget"/> also gets what stays there: a wrench is not forgotten for a hammer that passes by.</summary>
    [SavedLast]
    public bool remindsOfWhoStays;

    private Zone? zone;
    private RoomManager? roomManager;

    /// <summary>It stays whole for the rest of this visit.</summary>
    public void RepairPipeZone()
    {
        breaked = false;
        StopRoutines();
        pipeLeakAc.OrNull()?.Revert();
        swapTextures.OrNull()?.Revert();
    }

    public void BreakOrNot()
    {
        if (CalculateTime()) StartRoutine(BreakPipeZone());
        else CallLater(nameof(BreakOrNot), SecondsPerChance);
    }

    /// <summary>Whether it is time to burst: about one time in four.</summary>
    public bool CalculateTime() => Dice.Shared.Int(101) <= 25;

    protected override void WhenStarted()
    {
        (roomManager, zone) = (ManagerRunner.FindManager<RoomManager>(), Get<Zone>());
        roomManager?.OnRoomLoaded += OnRoomLoad;
        zone?.onDraggableExit += DraggableExit;
        if (remindsOfWhoStays) zone?.onDraggableStay += Remind;
    }

    protected override void WhenDestroyed()
    {
        roomManager?.OnRoomLoaded -= OnRoomLoad;
        zone?.onDraggableExit -= DraggableExit;
        zone?.onDraggableStay -= Remind;
    }

    private void OnRoomLoad(Room room)
    {
        pipeBreakAc.OrNull()?.Revert();
        if (firstTime) StartRoutine(BreakPipeZone());
        else if (breaked) Leak();
        else CallLater(nameof(BreakOrNot), SecondsPerChance);
        firstTime = false;
    }

    private void DraggableExit(ZoneEventData zoneEventData, DraggableEventData draggableEventData) => CancelCalls();

    private void Remind(ZoneEventData zoneEventData, DraggableEventData draggableEventData) =>
        zone!.SendEnterExitTarget?.Invoke(draggableEventData.draggable.Transform);

    private IEnumerator BreakPipeZone()
    {
        yield return Wait.Seconds(SecondsToBurst);
        breaked = true;
        swapTextures.OrNull()?.Execute();
        pipeBreakAc.OrNull()?.Execute();

        yield return Wait.Seconds(SecondsToSpray);
        pipeLeakAc.OrNull()?.Execute();
        Leak();
    }

    /// <summary>Also after a load: the room may have been saved between the burst and the spray.</summary>
    private void Leak()
    {
        psControl.OrNull()?.Execute();
        StartRoutine(PipeLeakTimer());
        tintAction.OrNull()?.Revert();
    }

    private IEnumerator PipeLeakTimer()
    {
        while (breaked)
        {
            yield return Wait.Seconds(SecondsHeard);
            pipeLeakAc.OrNull()?.Revert();
            yield return Wait.Seconds(SecondsSilent);
            pipeLeakAc.OrNull()?.Execute();
        }
    }
}
