/*
 * Passes on what the managers for input, menus, rooms and daytime report to the events set up in
 * the module lists. WhenStarted finds the managers and calls a Listen overload for each, which
 * adds handlers and stores in _unsubscribe an action that removes them; WhenDestroyed runs those
 * actions. The handlers pick the modules that are meant and raise the event that belongs to the
 * moment. Touches, rooms and menus are ignored while the component is disabled, but daytime is
 * not.
 */
using Framework.Core;
using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Lets designers react to what happens outside of their things: touches anywhere, rooms, menus, day and night.</summary>
public class ManagerEvents : Behaviour
{
    private const float CastLength = 0.01f;

    public InputModule[] inputModules = [];
    public RoomModule[] roomModules = [];
    public MenuModule[] menuModules = [];
    public EnvironmentModule[] environmentModules = [];

    /// <summary>
    /// Each action holds on to the manager it subscribed to, so the teardown need not look for
    /// managers again. A new subscription must add its removal here.
    /// </summary>
    private readonly List<Action> _unsubscribe = [];

    /// <summary>The object at a place; the one with the body where a part was hit.</summary>
    public Transform? RayCast(Vector2 position)
    {
        // Only the first hit is used, so there is room for just one. The ray is so short that it
        // amounts to a test at the position itself.
        Span<CastHit> hits = new CastHit[1];
        if (Stage.Current.Physics.CastRay(position, Vector2.Down, CastLength, QueryFilter.Plain, hits) == 0) return null;

        // A collider without a body answers with its own transform.
        return hits[0].Body.OrNull()?.Transform ?? hits[0].Collider.Transform;
    }

    protected override void WhenStarted()
    {
        if (ManagerRunner.FindManagerRunner() is not { } runner)
        {
            Log.Error("Manager Runner not found!", this);
            return;
        }

        // These three managers are looked up only when a module needs them. A list that is empty
        // now gets no events later, even if it is filled afterwards.
        if (inputModules.Length > 0 && runner.GetManager<InputManager>() is { } input) Listen(input);
        if (menuModules.Length > 0 && runner.RuntimeManagers.OfType<IMenuMoments>().FirstOrDefault() is { } menus) Listen(menus);
        if (roomModules.Length > 0 && runner.GetManager<RoomManager>() is { } rooms) Listen(rooms);
        // Does not depend on environmentModules; with an empty list the handler simply has nothing
        // to go through.
        if (runner.RuntimeManagers.OfType<IDaytime>().FirstOrDefault() is { } daytime) Listen(daytime);
    }

    protected override void WhenDestroyed()
    {
        foreach (var unsubscribe in _unsubscribe) unsubscribe();
        _unsubscribe.Clear();
    }

    private void Listen(InputManager input)
    {
        input.pointerBeforeDown += PointerDown;
        input.pointerUp += PointerUp;
        _unsubscribe.Add(() =>
        {
            input.pointerBeforeDown -= PointerDown;
            input.pointerUp -= PointerUp;
        });
    }

    private void Listen(IMenuMoments menus)
    {
        // The types are checked once, here: if no module is of type Reset now, one that is changed
        // to it later hears nothing.
        if (Array.Exists(menuModules, static module => module.type == MenuModule.Type.Reset))
        {
            menus.ResetBegan += MenuResetBegin;
            menus.ResetInterrupted += MenuResetInterrupt;
            menus.ResetEnded += MenuResetEnd;
        }

        if (Array.Exists(menuModules, static module => module.type == MenuModule.Type.Character))
        {
            menus.CharactersOpened += MenuCharacterOnOpen;
            menus.CharactersClosed += MenuCharacterOnClose;
        }

        _unsubscribe.Add(() =>
        {
            // All five are removed without asking which were added, since removing a handler that
            // is not there does nothing.
            menus.ResetBegan -= MenuResetBegin;
            menus.ResetInterrupted -= MenuResetInterrupt;
            menus.ResetEnded -= MenuResetEnd;
            menus.CharactersOpened -= MenuCharacterOnOpen;
            menus.CharactersClosed -= MenuCharacterOnClose;
        });
    }

    private void Listen(RoomManager rooms)
    {
        rooms.OnRoomLoaded += RoomAfterLoad;
        rooms.OnRoomBeforeSave += RoomBeforeSave;
        _unsubscribe.Add(() =>
        {
            rooms.OnRoomLoaded -= RoomAfterLoad;
            rooms.OnRoomBeforeSave -= RoomBeforeSave;
        });
    }

    private void Listen(IDaytime daytime)
    {
        daytime.onDaytimeChanging += EnvironmentOnDaytimeChanging;
        _unsubscribe.Add(() => daytime.onDaytimeChanging -= EnvironmentOnDaytimeChanging);
    }

    private void PointerDown(Vector2 position, int pointerID, int pointerIndex) => TellTouch(position, static module => module.events1);

    private void PointerUp(Vector2 position, int pointerID, int pointerIndex) => TellTouch(position, static module => module.events2);

    private void TellTouch(Vector2 position, Func<InputModule, FrameworkEventVector2> eventsOf)
    {
        // The subscriptions stay while the component is disabled, so this has to be checked at
        // each touch.
        if (!Enabled) return;

        // Only those that care for what lies under the finger have it looked up, once for all of them.
        var touched = Array.Exists(inputModules, static module => module.type != InputModule.Type.Anywhere) ? RayCast(position) : null;
        // Here touched is null when nothing was hit, and also when no lookup was made; the latter
        // happens only if all modules are of type Anywhere, which ignore it.
        foreach (var module in inputModules)
        {
            if (module.IsMeant(touched)) eventsOf(module)?.Invoke(position);
        }
    }

    private void RoomAfterLoad(Room room) => Tell(roomModules, module => module.room == room, static module => module.events1);

    private void RoomBeforeSave(Room room) => Tell(roomModules, module => module.room == room, static module => module.events2);

    private void MenuResetBegin() => Tell(menuModules, static module => module.type == MenuModule.Type.Reset, static module => module.events1);

    private void MenuResetInterrupt() => Tell(menuModules, static module => module.type == MenuModule.Type.Reset, static module => module.events2);

    private void MenuResetEnd() => Tell(menuModules, static module => module.type == MenuModule.Type.Reset, static module => module.events3);

    private void MenuCharacterOnOpen(int index) => Tell(menuModules, module => module.IsAbout(index), static module => module.events1);

    private void MenuCharacterOnClose(int index) => Tell(menuModules, module => module.IsAbout(index), static module => module.events2);

    /// <summary>Night falls for those who are switched off, too.</summary>
    private void EnvironmentOnDaytimeChanging(bool isDayTime)
    {
        // True raises events1 and false events2, on each module in the list.
        foreach (var module in environmentModules) (isDayTime ? module.events1 : module.events2)?.Invoke();
    }

    /// <summary>
    /// Shared by rooms and menus: isMeant picks the modules, eventsOf the moment. A module whose
    /// event is null is passed over, and the rest still get theirs.
    /// </summary>
    private void Tell<T>(T[] modules, Func<T, bool> isMeant, Func<T, FrameworkEvent> eventsOf)
    {
        if (!Enabled) return;

        foreach (var module in modules)
        {
            if (isMeant(module)) eventsOf(module)?.Invoke();
        }
    }

    /// <summary>A touch: where it goes down and where it goes up.</summary>
    [Serializable]
    public class InputModule
    {
        public Type type;
        public Transform? me;
        public FrameworkEventVector2 events1 = new();
        public FrameworkEventVector2 events2 = new();

        public enum Type
        {
            Anywhere = 0,
            OnMe = 1,
            NotOnMe = 2,
        }

        /// <summary>
        /// With nothing under the finger, OnMe fails and NotOnMe holds. The same goes for any touch
        /// when me is not set.
        /// </summary>
        internal bool IsMeant(Transform? touched) => type switch
        {
            Type.Anywhere => true,
            Type.OnMe => touched != null && touched == me,
            Type.NotOnMe => touched == null || touched != me,
            _ => false,
        };
    }

    /// <summary>A room: has loaded, is about to be saved.</summary>
    [Serializable]
    public class RoomModule : Module
    {
        public Room? room;
        public FrameworkEvent events1 = new();
        public FrameworkEvent events2 = new();
    }

    /// <summary>The reset button: pressed, let go, held to the end. The drawer of characters: opened, closed.</summary>
    [Serializable]
    public class MenuModule : Module
    {
        public Type type;

        /// <summary>Below 0 for all kinds of characters.</summary>
        public int characterMenuIndex;

        public FrameworkEvent events1 = new();
        public FrameworkEvent events2 = new();
        public FrameworkEvent events3 = new();

        public enum Type
        {
            Main = 0,
            Reset = 1,
            Character = 2,
        }

        /// <summary>
        /// With characterMenuIndex -1 each index fits, with 2 only index 2. The type is checked
        /// first, so a Reset module stays silent when the drawer opens, although it has an events1
        /// too.
        /// </summary>
        internal bool IsAbout(int index) => type == Type.Character && (characterMenuIndex < 0 || characterMenuIndex == index);
    }

    /// <summary>It turns to day, it turns to night.</summary>
    [Serializable]
    public class EnvironmentModule : Module
    {
        public Type type;
        public FrameworkEvent events1 = new();
        public FrameworkEvent events2 = new();

        public enum Type
        {
            TurningToDay = 0,
            TurningToNight = 1,
        }
    }
}
