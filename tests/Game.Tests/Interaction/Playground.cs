/*
 * Builds a small running scene for interaction tests and drives it with simulated fingers. The
 * constructor sets up the stage, a camera and the sound and input managers; the factory methods
 * then add items, surfaces, zones and sockets. Down, Move and Up turn world positions into screen
 * positions, post the event and run one frame, and Carry strings them together into a whole drag.
 * Time passes only through Run, so tests decide exactly how many frames lie between two steps.
 * Callbacks write to Heard, which Hear reads and empties.
 */
using Framework;
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Game.Tests.Interaction;

/// <summary>An empty scene with fingers, ten units high: things to carry, places for them, and a list of what was heard.</summary>
public sealed class Playground : IDisposable
{
    /// <summary>
    /// With 30 frames to a second, Run(15) covers a tween of 0.5 seconds.
    /// </summary>
    private const float Frame = 1 / 30f;

    /// <param name="eyeHeight">The middle of the view; left out, its lower edge is at 0.</param>
    public Playground(float eyeHeight = 5)
    {
        GameSetup.Apply();
        Stage.AddShaders();
        Stage.Physics.Layers[GameLayers.Object, GameLayers.Object] = false;
        var camera = new GameObject("eye") { Label = Camera.MainLabel }.Add<Camera>();
        camera.Transform.Position = new Vector3(0, eyeHeight, -10);
        // The runner gets its managers while the load scope is still open, so the list is complete
        // by the time the scope is disposed.
        using (Stage.Loads.Open())
        {
            new GameObject("runner").Add<ManagerRunner>().instanceManagers = [DataAsset.Create<SoundManager>(), DataAsset.Create<InputManager>()];
        }
    }

    /// <summary>
    /// The initializer runs before the constructor's body, which already relies on the stage.
    /// </summary>
    public Stage Stage { get; } = new();

    public List<string> Heard { get; } = [];

    public InputManager Input => ManagerRunner.FindManager<InputManager>()!;

    public void Dispose() => Stage.Dispose();

    /// <summary>One unit wide and high, with its place in the middle.</summary>
    public Draggable Item(string name, float x, float y, Transform? parent = null, bool floats = false, params string[] fits) =>
        MakeItem(name, x, y, parent, floats, fits);

    /// <summary>
    /// The object stays inactive until its colliders, body and tags are assigned, and is switched
    /// on last, so its components do not wake up half filled.
    /// </summary>
    public static Draggable MakeItem(string name, float x, float y, Transform? parent, bool floats, params string[] fits)
    {
        var thing = new GameObject(name) { IsActive = false, Layer = GameLayers.Object };
        thing.Transform.SetParent(parent);
        // Set after the parent, so x and y count from the parent; without one they are world
        // coordinates.
        thing.Transform.LocalPosition = new Vector3(x, y);
        // This has to stay the first child: tests read it with GetChild(0) to see the picture lean
        // while the item itself stays under the finger.
        _ = new GameObject("look", thing.Transform);
        var touch = thing.Add<BoxCollider2D>();
        touch.IsTrigger = true;
        // The foot reaches from 0.5 to 0.3 below the middle, so its lower side is level with that
        // of the touch area. An item at y 3.5 thus stands on a board whose top is 3.
        var foot = thing.Add<BoxCollider2D>();
        (foot.Size, foot.Offset) = (new Vector2(0.1f, 0.2f), new Vector2(0, -0.4f));
        var item = thing.Add<Draggable>();
        (item.draggableCollider, item.supportCollider) = (touch, foot);
        item.draggableRigidbody2D = thing.Add<Rigidbody2D>();
        item.ignoreGravity = floats;
        if (floats) item.draggableRigidbody2D.Type = BodyType.Kinematic;
        item.sortingGroup = thing.Add<SortingGroup>();
        item.dropSound = DefaultDropSounds.None;
        thing.Add<DraggableSocketHandler>().tagData = [.. fits.Select(tag => new DraggableSocketHandler.TagData(MakeTag(tag)))];
        thing.SetActive(true);
        return item;
    }

    /// <summary>A solid board; its upper side is at the given height.</summary>
    public PlacementCollider Shelf(string name, float x, float top, float width = 4)
    {
        var board = new GameObject(name);
        // The board is 0.2 high, so its middle lies 0.1 below the requested top.
        board.Transform.Position = new Vector3(x, top - 0.1f);
        board.Add<BoxCollider2D>().Size = new Vector2(width, 0.2f);
        board.Add<SurfaceEffector2D>().Speed = 0;
        return board.Add<PlacementCollider>();
    }

    /// <summary>An area in which things stay where they are let go.</summary>
    public PlacementCollider Carpet(string name, float x, float y, float width, float height)
    {
        var carpet = new GameObject(name);
        carpet.Transform.Position = new Vector3(x, y);
        var area = carpet.Add<BoxCollider2D>();
        (area.Size, area.IsTrigger) = (new Vector2(width, height), true);
        return carpet.Add<PlacementCollider>();
    }

    public Zone Zone(string name, float x, float y, int order = 0, float size = 1) => MakeZone(name, x, y, order, size);

    public Socket Socket(string name, float x, float y, params string[] tags) => MakeSocket(name, x, y, tags);

    public SocketTag Tag(string name) => MakeTag(name);

    public static Zone MakeZone(string name, float x, float y, int order = 0, float size = 1)
    {
        var place = new GameObject(name);
        place.Transform.Position = new Vector3(x, y);
        var area = place.Add<BoxCollider2D>();
        (area.Size, area.IsTrigger) = (new Vector2(size, size), true);
        var zone = place.Add<Zone>();
        zone.zoneCollider = area;
        zone.sortingGroup = place.Add<SortingGroup>();
        zone.sortingGroup.SortingOrder = order;
        return zone;
    }

    public static Socket MakeSocket(string name, float x, float y, params string[] tags)
    {
        var zone = MakeZone(name, x, y);
        // Switched off while the socket is added and filled, because Socket should find its zone,
        // tags and snap point in place when it becomes active.
        zone.GameObject.SetActive(false);
        var socket = zone.GameObject.Add<Socket>();
        socket.zone = zone;
        socket.tags = [.. tags.Select(MakeTag)];
        socket.receiveData.snapTransform = socket.Transform;
        zone.GameObject.SetActive(true);
        return socket;
    }

    /// <summary>
    /// Each call creates a separate asset, so the tag of an item and that of its socket are
    /// different objects that share a name. Tests that expect a fit depend on tags being compared
    /// by name.
    /// </summary>
    private static SocketTag MakeTag(string name)
    {
        var tag = DataAsset.Create<SocketTag>();
        tag.Name = name;
        return tag;
    }

    public void Down(float x, float y, int finger = 1) => Touch(InputEvent.Down(finger, At(x, y)));

    public void Move(float x, float y, int finger = 1) => Touch(InputEvent.Move(finger, At(x, y)));

    public void Up(float x, float y, int finger = 1) => Touch(InputEvent.Up(finger, At(x, y)));

    /// <summary>Picks up what is at the first place and lets it go at the second, after a moment of rest there.</summary>
    public void Carry(float fromX, float fromY, float toX, float toY)
    {
        // The short first move starts the drag before the long one. With one frame for each of the
        // four events and ten of rest, a carry takes 14 frames.
        Down(fromX, fromY);
        Move(fromX + 0.1f, fromY);
        Move(toX, toY);
        Run(10);
        Up(toX, toY);
    }

    public void Run(int frames)
    {
        for (var i = 0; i < frames; i++) Stage.RunFrame(Frame);
    }

    /// <summary>What was heard since the last time, in one line.</summary>
    public string Hear()
    {
        var heard = string.Join(", ", Heard);
        Heard.Clear();
        return heard;
    }

    private static Vector2 At(float x, float y) => Camera.Main!.WorldToScreen(new Vector3(x, y));

    /// <summary>
    /// Running a frame after each event keeps a press, a move and a release from falling into the
    /// same frame.
    /// </summary>
    private void Touch(InputEvent input)
    {
        Stage.Input.Post(input);
        Run(1);
    }
}
