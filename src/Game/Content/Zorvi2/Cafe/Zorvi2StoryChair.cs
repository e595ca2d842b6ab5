using Framework.Actions;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>
/// A turning stage with two places for chairs. Each pull of its lever puts the next chair in place of the one at the back, and
/// turns it to the front. Every visit begins with the first two.
/// </summary>
public sealed class Zorvi2StoryChair : Behaviour
{
    private const int MiddleOrder = 2;

    /// <summary>The chairs, each with a socket below it.</summary>
    public List<GameObject?> gameobjects = [];

    public Zorvi2StoryPoster? storyPoster;

    /// <summary>The two places; the second begins in front.</summary>
    public GameObject? go1;

    public GameObject? go2;

    // The place at the back, and the one in front.
    private GameObject? pGo1;
    private GameObject? pGo2;

    private int spritesIndex;
    private bool animBool;
    private Animator? animator;
    private ActionTransform? actionTransform;
    private Clickable? leverClickable;

    /// <summary>For the stage's animation: above 0 the second place is in front.</summary>
    public void ChangeSortingLayer(int diff)
    {
        go1.OrNull()?.Get<SortingGroup>()?.SortingOrder = MiddleOrder - diff;
        go2.OrNull()?.Get<SortingGroup>()?.SortingOrder = MiddleOrder + diff;
    }

    protected override void WhenStarted()
    {
        if (gameobjects.Count < 2) return;

        (animator, actionTransform, leverClickable) = (Get<Animator>(), GetBelow<ActionTransform>(), GetBelow<Clickable>());
        leverClickable?.onPointerTap += LeverClickable_onPointerTap;
        (pGo1, pGo2, spritesIndex, animBool) = (go1, go2, 1, true);

        foreach (var chair in gameobjects.Skip(2)) PutAway(chair);
        BringIn(gameobjects[0], pGo1);
        BringIn(gameobjects[1], pGo2);
        storyPoster.OrNull()?.Watch(SeatOf(pGo2));
    }

    private static Socket? SeatOf(GameObject? chairOrPlace) => chairOrPlace.OrNull()?.GetBelow<Socket>();

    private static void PutAway(GameObject? chair)
    {
        SeatOf(chair)?.TryToRemoveAll(drop: true, supressErrors: false);

        // What lies on the seat stays on the stage, with all that is on it.
        var things = chair.OrNull()?.GetAllBelow<Draggable>(includeInactive: true) ?? [];
        things.RemoveAll(static thing => thing.Transform.Parent?.GetAbove<Draggable>(includeInactive: true) is not null);
        foreach (var thing in things) thing.SetNullParent();

        chair.OrNull()?.Transform.SetParent(null);
        chair.OrNull()?.SetActive(false);
        foreach (var thing in things) thing.BeginFall();
    }

    private static void BringIn(GameObject? chair, GameObject? place)
    {
        if (chair == null) return;

        chair.Transform.SetParent(place.OrNull()?.Transform);
        chair.Transform.LocalPosition = Vector3.Zero;
        chair.SetActive(true);
    }

    private void LeverClickable_onPointerTap(UpInputData data)
    {
        SeatOf(pGo2)?.TryToRemoveAll(drop: true, supressErrors: false);
        animator?.SetTrigger(animBool ? "Start" : "Start2");
        animBool = !animBool;
        actionTransform?.Execute();
        ChangeChairSprite();
    }

    private void ChangeChairSprite()
    {
        if (go1 == null || go2 == null) Log.Warning("GameObject1 or GameObject2 is not defined!", this);

        var count = gameobjects.Count;
        var old = gameobjects[(spritesIndex + count - 1) % count];
        old.OrNull()?.Transform.LeaveTrace();
        PutAway(old);
        spritesIndex = (spritesIndex + 1) % count;
        BringIn(gameobjects[spritesIndex], pGo1);
        gameobjects[spritesIndex].OrNull()?.Transform.Emerge();
        storyPoster.OrNull()?.Watch(SeatOf(pGo1));
        (pGo1, pGo2) = (pGo2, pGo1);
    }
}
