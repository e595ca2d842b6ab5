using System.Collections;
using Framework.Actions;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Framework.Custom;

/// <summary>Turns dough into the pizza that its toppings call for, the moment an oven starts on it. All other food cooks as usual.</summary>
public sealed class Zorvi2PizzaMaker : Behaviour
{
    private const string Dough = "dough";

    /// <summary>The toppings that call for each set; the first that is met counts. The set after these is the plain one.</summary>
    private static readonly int[][] ToppingsOfSets = [[0], [2], [5], [1, 3, 4, 7], [6]];

    public Oven? oven;
    public List<PizzaSets?> pizzaSets = [];

    private Socket? ovenSocket;

    protected override void WhenStarted()
    {
        oven.OrNull()?.OnBeginCook += HandleBeginCook;
        ovenSocket = oven.OrNull()?.ovenSocket;
        ovenSocket.OrNull()?.shouldReceiveSocketHandler += MakesWayFor;
    }

    /// <summary>A pizza goes for another one alone, and not for its own slice or a topping that comes too late.</summary>
    private bool MakesWayFor(SocketHandlerBase next, ZoneEventData? zoneEventData, DraggableEventData? draggableEventData) =>
        !IsDough(ovenSocket!.FirstHeld()?.Get<DataHolderString>()) || IsDough(next.Get<DataHolderString>());

    private void HandleBeginCook()
    {
        if (ovenSocket.OrNull()?.GetBelow<DataHolderString>() is not { } dough || !IsDough(dough) || dough.GetBelow<Socket>() is null) return;

        StartRoutine(StopCookingAfterAFrame(ovenSocket!.GetBelow<FoodItem>(includeInactive: true)));
        if (dough.GetBelow<SocketCustomDisplay>(includeInactive: true) is { } tray)
        {
            if (tray.GameObject.IsActiveInHierarchy) return;

            // Else its slices would show for a frame.
            tray.Transform.Parent?.GameObject.SetActive(true);
            tray.Init();
        }

        if (pizzaSets.ElementAtOrDefault(CalculatePizzaSetInt()) is { } set) ChangeSprites(set);
        ManageOnCookedPizzaSprites();
    }

    private static bool IsDough(DataHolderString? kind) => kind?.GetValue() == Dough;

    // The oven starts the food only after it has told us.
    private static IEnumerator StopCookingAfterAFrame(FoodItem? food)
    {
        yield return Wait.FrameEnd;
        food.OrNull()?.StopCooking();
    }

    private int CalculatePizzaSetInt()
    {
        var toppings = ovenSocket!.GetAllBelow<DataHolderInt>().ConvertAll(static kind => kind.GetValue());
        var set = Array.FindIndex(ToppingsOfSets, kinds => kinds.Any(toppings.Contains));
        return set < 0 ? ToppingsOfSets.Length : set;
    }

    private void ChangeSprites(PizzaSets set)
    {
        foreach (var slice in ovenSocket!.GetAllBelow<ActionSpriteAnimator>(includeInactive: true))
        {
            if (slice.Get<DataHolderInt>() is not null) continue;

            for (var i = 0; i < slice.sprites.Length; i++) slice.sprites[i] = set.sliceSprites?.ElementAtOrDefault(i).OrNull() ?? slice.sprites[i];
        }

        var states = ovenSocket.GetBelow<SocketCustomDisplay>()?.Get<ActionGameObjectAnimator>()?.gameObjects ?? [];
        for (var i = 0; i < states.Length && i < pizzaSets.Count; i++)
        {
            if (set.traySprites?.ElementAtOrDefault(i).OrNull() is { } picture) states[i].OrNull()?.Get<SpriteRenderer>()?.Sprite = picture;
        }
    }

    /// <summary>The toppings go back to their bowls, and the place where they lay is gone for good.</summary>
    private void ManageOnCookedPizzaSprites()
    {
        var look = ovenSocket!.GetBelow<Draggable>()?.Transform.Children.ElementAtOrDefault(0);
        if (look?.Children.ElementAtOrDefault(1) is not { } container) return;

        foreach (var topping in container.GetAllBelow<Draggable>())
        {
            StartRoutine(StopCookingAfterAFrame(topping.Get<FoodItem>()));
            topping.draggableCollider.OrNull()?.Enabled = true;
            topping.DestroyMe(forever: false, scaleDown: false, deactivate: true);
            topping.Transform.SetParent(Transform);
        }

        Destroy(container.GameObject);
    }

    /// <summary>The pictures of one kind of pizza.</summary>
    [Serializable]
    public class PizzaSets
    {
        /// <summary>Whole, and with ever fewer slices.</summary>
        public Sprite?[]? traySprites;

        /// <summary>One slice, bite by bite.</summary>
        public Sprite?[]? sliceSprites;
    }
}
