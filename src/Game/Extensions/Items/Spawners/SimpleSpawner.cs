using Framework.ActionModules;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Makes copies of templates, at one of its places or right in the finger that pressed it.</summary>
public class SimpleSpawner : Behaviour
{
    private const float ForEver = -1;

    /// <summary>The longest that a name grows: copied again, it stays of that kind.</summary>
    private const string CopyOfCopy = CopyMark + CopyMark;

    /// <summary>What it makes, unless there are <see cref="items"/> to choose from.</summary>
    public GameObject? item;

    /// <summary>Where it makes them, unless there are <see cref="spawnTransforms"/> to choose from.</summary>
    public Transform? spawnTransform;

    public GameObject?[] items = [];
    public Transform?[] spawnTransforms = [];

    /// <summary>Each template has the place with its own number, be that free or not.</summary>
    public bool linkedRandom;

    public bool onlySpawnInEmptyTransforms = true;

    /// <summary>Seconds that must pass between two copies.</summary>
    public float spawnTimeLimit = 10;

    /// <summary>Wire the spawn to the "pointerDown" of a clickable beside it, and give it no <see cref="spawnTransform"/>.</summary>
    public bool generateInPointer;

    public Vector2 offset;
    public bool destroyForever = true;

    /// <summary>Then a copy goes, wherever it is; -1 for never.</summary>
    public float destroyAfterSeconds = 180;

    /// <summary>Of copies that stay for ever, no more than so many of one template are in the room; 0 for as many as there may be.</summary>
    [SavedLast]
    public int mostInRoom;

    /// <summary>Then the oldest goes for a new one, so that no button is ever dead. Otherwise the spawner waits until one is gone.</summary>
    [SavedLast]
    public bool oldestMakesWay = true;

    /// <summary>Otherwise a copy hangs still until it is taken.</summary>
    public bool beginFallAfter = true;

    public AudioClip? spawnAudio;
    public ParticleSystemEntity? spawnParticle;

    /// <summary>Gets the copy.</summary>
    public FrameworkEventTransform ItemSpawned = new();

    /// <summary>Gets a copy at its first touch.</summary>
    public FrameworkEventTransform LastSpawnedRemoved = new();

    protected float lastSpawnedTime = float.NegativeInfinity;

    /// <summary>Off for what stands there from the start.</summary>
    protected bool popsUp = true;

    private readonly List<Draggable> _untouched = [];
    private readonly ActionModuleParticleSystemControl _spawnParticleControl = new();
    private AudioController? _audioController;

    /// <summary>Gets the copy.</summary>
    public event Action<GameObject>? OnItemSpawned;

    /// <summary>Gets the spawner.</summary>
    public event Action<GameObject>? OnLastSpawnedRemoved;

    /// <summary>On this visit.</summary>
    public GameObject? LastSpawned { get; protected set; }

    protected bool HasTemplate => items.Length > 0 || item != null;

    /// <summary>Makes one copy, if the time limit is over and there is a place for it.</summary>
    public virtual void SpawnItem()
    {
        if (!Enabled || !(Time.Now - spawnTimeLimit > lastSpawnedTime)) return;

        var index = items.Length > 0 ? Dice.Shared.Int(items.Length) : 0;
        if ((items.Length > 0 ? items[index] : item).OrNull() is not { } template)
        {
            Log.Error($"{this} missing required item(s) for spawn!", this);
            return;
        }

        if (Make(template, index) is not { } copy) return;

        LastSpawned = copy;
        if (template.Scene.IsLive) StartAfresh(copy);
        NumberOf(copy); // from now on, so that it tells which copy is the oldest
        if (destroyAfterSeconds != ForEver) LimitLife(copy);
        if (copy.Get<Draggable>() is { } thing) SetFree(thing);
        else copy.GetOrAdd<ObjectCallbackEvents>();

        lastSpawnedTime = Time.Now;
        PlaySound();
        PlayParticle();
        DispatchSpawnEvents();
    }

    public void PlaySound() => (_audioController ??= this.KeepSound(spawnAudio, loops: false)).PlayUnlessPlaying();

    public void PlayParticle()
    {
        if (spawnParticle != null) _spawnParticleControl.Execute(spawnParticle.particleSystem.Transform, 0, 0);
    }

    /// <summary>Sends off the oldest copy of a template when the room has so many that stay. False when none makes way.</summary>
    internal static bool MakeRoomFor(GameObject template, Scene scene, int most, bool oldestMakesWay = true)
    {
        using var things = PooledList<Draggable>.Rent();
        scene.GetAll(things.Items, includeInactive: true);
        things.Items.RemoveAll(thing => thing.IsLeaving || thing.GameObject.HideFlags == DoNotSave || !IsCopyOf(template, thing));
        if (things.Items.Count < most) return true;

        // What was thrown away goes first, and what somebody holds, or has hung up or packed, last.
        if (things.Items.FindAll(thing => !thing.IsInHand && (oldestMakesWay || IsThrownAway(thing)))
            .MinBy(static thing => (!IsThrownAway(thing), thing.Get<SocketHandlerBase>()?.InSocket, NumberOf(thing.GameObject))) is not { } oldest) return false;

        oldest.DestroyMe(forever: true, scaleDown: false, deactivate: false);
        return true;
    }

    protected override void WhenDestroyed()
    {
        foreach (var thing in _untouched) thing.onPointerDown -= LastSpawned_onPointerDown;
    }

    protected virtual void GenerateInPointer(GameObject copy)
    {
        if (ManagerRunner.FindManager<InputManager>() is null)
        {
            Log.Error($"{GetType().FullName} could not find input manager. Find a framework dev! Obj: {Name}", this);
            return;
        }

        if (Get<Clickable>() is not { } button || copy.Get<Draggable>() is not { } thing) return;

        thing.Transform.Position = button.Transform.Position;
        thing.TakeFinger(button, button.Transform.Position);
    }

    protected virtual void DispatchSpawnEvents()
    {
        if (LastSpawned is not { } copy) return;

        OnItemSpawned?.Invoke(copy);
        if (copy != null) ItemSpawned?.Invoke(copy.Transform);
    }

    protected virtual void LastSpawned_onPointerDown(DownInputData inputData)
    {
        if (inputData.target is not Draggable thing)
        {
            Log.Warning($"{GetType().FullName} no draggable found on spawned item!", this);
            return;
        }

        thing.onPointerDown -= LastSpawned_onPointerDown;
        _untouched.Remove(thing);
        LastSpawnedRemoved?.Invoke(thing.Transform);
        OnLastSpawnedRemoved?.Invoke(GameObject);
    }

    /// <summary>Tries its luck a few times, so it may miss a free place.</summary>
    protected Transform? GetEmptyRandomTransform()
    {
        for (var picks = 0; picks <= 3 * spawnTransforms.Length; picks++)
        {
            if (Dice.Shared.Pick(spawnTransforms).OrNull() is { } place && Occupant(place) is null) return place;
        }

        return null;
    }

    /// <summary>What lies in a place. A sound that plays there takes no room.</summary>
    protected static GameObject? Occupant(Transform place)
    {
        for (var i = place.ChildCount - 1; i >= 0; i--)
        {
            if (place.GetChild(i).GameObject is { HideFlags: not DoNotSave } child) return child;
        }

        return null;
    }

    protected void AwaitTouch(Draggable thing)
    {
        _untouched.RemoveAll(static earlier => earlier == null);
        _untouched.Add(thing);
        thing.onPointerDown += LastSpawned_onPointerDown;
    }

    /// <summary>The copy of a thing that is in play lies in no socket, and the original's time is not its own.</summary>
    private static void StartAfresh(GameObject copy)
    {
        copy.Name = copy.Name.Replace(CopyOfCopy + CopyMark, CopyOfCopy, StringComparison.Ordinal);
        copy.Get<SocketHandlerBase>()?.ForgetSocket();
        foreach (var clock in copy.GetAll<EventDelayer>())
        {
            if (clock.modules is [{ destroy: true, component: Platform.Transform }]) DestroyNow(clock);
        }
    }

    private GameObject? Make(GameObject template, int index)
    {
        if (generateInPointer)
        {
            if (spawnTransform != null || !HasRoomFor(template)) return null;

            var held = Copy(template, ManagerRunner.FindManager<RoomManager>()?.CurrentRoom?.SaveScene ?? GameObject.Scene);
            GenerateInPointer(held);
            return held;
        }

        if (ChoosePlace(index) is not { } place || !HasRoomFor(template)) return null;

        var copy = Copy(template, place);
        copy.Transform.LocalPosition = offset;
        return copy;
    }

    private bool HasRoomFor(GameObject template)
    {
        if (destroyAfterSeconds != ForEver || mostInRoom == 0 || MakeRoomFor(template, GameObject.Scene, mostInRoom, oldestMakesWay)) return true;

        // Counting takes a while, and a shelf asks five times a second.
        lastSpawnedTime = Time.Now;
        return false;
    }

    private static bool IsCopyOf(GameObject template, Draggable thing) =>
        thing.Name == template.Name
            ? thing.GameObject != template && thing.Name.EndsWith(CopyOfCopy, StringComparison.Ordinal)
            : thing.Name.StartsWith(template.Name, StringComparison.Ordinal) && thing.Name.AsSpan(template.Name.Length) is CopyMark;

    private static bool IsThrownAway(Draggable thing) => thing.GetAbove<Trashcan>() is not null;

    /// <summary>By which saves know it. The numbers are given in turn.</summary>
    private static int NumberOf(GameObject copy) => ManagerRunner.FindManager<RoomManager>()?.AssetDatabase.GetIdentifier(copy.InstanceId) ?? 0;

    private Transform? ChoosePlace(int index)
    {
        if (spawnTransforms.Length == 0) return spawnTransform.OrNull() is { } only && (!onlySpawnInEmptyTransforms || Occupant(only) is null) ? only : null;
        if (linkedRandom && index < spawnTransforms.Length) return spawnTransforms[index].OrNull();
        return onlySpawnInEmptyTransforms ? GetEmptyRandomTransform() : Dice.Shared.Pick(spawnTransforms).OrNull();
    }

    private void LimitLife(GameObject copy)
    {
        var clock = copy.Add<EventDelayer>();
        clock.modules = [new EventDelayer.Module(copy.Transform, "New Module") { delay = destroyAfterSeconds }];
        clock.StartDelay(0);
    }

    private void SetFree(Draggable thing)
    {
        AwaitTouch(thing);
        thing.StayWhereMade();
        if (beginFallAfter && !thing.IsInHand) thing.BeginFall();
        thing.destroyForever = destroyForever;

        if (thing.IsInHand) return;

        // A place that is a socket knows what it holds.
        thing.Transform.Parent.OrNull()?.Get<Socket>()?.HoldMe(thing.GameObject);
        if (popsUp) thing.PopUp();
    }
}
