/*
 * Moves food from raw through cooked to burnt with delayed calls by name: StartCooking schedules
 * EndCooking, which schedules Overcook, each after cookingTime. Raw food is thus cooked after 4
 * seconds and burnt after 8. The two flags outlast StopCooking, so a later start goes on from the
 * stage reached, with its full time again.
 */
using Framework.ActionModules;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Raw, cooked, burnt: once started, the food goes through its stages by itself until somebody stops it.</summary>
public sealed partial class FoodItem
{
    /// <summary>Seconds for each stage.</summary>
    private const float cookingTime = 4;

    private readonly ActionModuleParticleSystemControl _cookParticleSystem = new();
    private readonly ActionModuleParticleSystemControl _overcookParticleSystem = new();

    public event Action? OnCookingStarted;

    public event Action? OnCookingEnded;

    public event Action? OnOvercooked;

    /// <summary>What is cooked already begins to burn.</summary>
    public void StartCooking()
    {
        if (!Enabled) return;

        if (isCooked)
        {
            EndCooking();
            return;
        }

        EventPair.Raise(OnCookingStarted, cookingStarted);
        FadeTo(cookTint);
        CallLater(nameof(EndCooking), cookingTime);
    }

    public void EndCooking()
    {
        if (!Enabled) return;

        // Food that StartCooking sends here already cooked skips the event, so reheating burns it
        // without announcing it done a second time. Listeners run before isCooked is set and still
        // read false.
        if (!isCooked) EventPair.Raise(OnCookingEnded, cookingEnded);
        FadeTo(overcookTint);
        PlayCookedParticle();
        CallLater(nameof(Overcook), cookingTime);
        isCooked = true;
    }

    public void Overcook()
    {
        // Matters when Overcook is called directly: the pending call would otherwise burn it and
        // raise the event again.
        CancelCall(nameof(Overcook));
        PlayOvercookedParticle();
        EventPair.Raise(OnOvercooked, overcooked);
        isBurned = true;
    }

    /// <summary>It stays as brown as it is.</summary>
    public void StopCooking()
    {
        CancelCall(nameof(EndCooking));
        CancelCall(nameof(Overcook));
        foodTintModule.Halt(finish: false);
    }

    public bool PlayCookedParticle() => PlayParticles(cookedPSEntity, _cookParticleSystem);

    public bool PlayOvercookedParticle() => PlayParticles(overcookedPSEntity, _overcookParticleSystem);

    private void FadeTo(Color tint)
    {
        (foodTintModule.executeValue, foodTintModule.recursive) = (tint, true);
        foodTintModule.Execute(Transform, cookingTime, 0);
    }
}
