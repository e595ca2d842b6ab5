using Framework.Actions;
using Framework.Core;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>
/// Switches rows of lights together. The lights are actions anywhere in the room, also in the scene that is never saved: the
/// switch remembers each for them. Only those on active objects are found, so none may sit on or below what it hides.
/// </summary>
public sealed class Lightswitch : Behaviour, IPutToRest
{
    public LightElement[] lights = [];
    public bool isOn;
    public FrameworkEvent turnedOn = new();
    public FrameworkEvent turnedOff = new();

    /// <summary>Until the first save all lights take the switch's state; from then on each has its own.</summary>
    [Saved]
    private bool firstLights = true;

    private readonly List<LightActionElement> elements = [];

    public event Action? OnTurnedOn;

    public event Action? OnTurnedOff;

    public enum LightType
    {
        Animator = 0,
        GameObjectSwap = 1,
        SpriteSwap = 2,
        GameObjectActivator = 3,
    }

    /// <summary>The only way to switch that tells the listeners.</summary>
    public void SwitchLights()
    {
        Turn(!isOn);
        if (isOn) EventPair.RaiseWiredFirst(turnedOn, OnTurnedOn);
        else EventPair.RaiseWiredFirst(turnedOff, OnTurnedOff);
    }

    public void TurnOn() => Turn(true);

    public void TurnOff() => Turn(false);

    public void SetLights() => SetLights(isOn);

    /// <summary>Leaves the switch's own state as it is.</summary>
    public void SetLights(bool on)
    {
        foreach (var light in elements) SetSingleLight(light, on);
    }

    /// <summary>Others may have driven a light meanwhile.</summary>
    public void PutToRest()
    {
        firstLights = false;
        foreach (var light in elements) lights[light.elemid].isOn![light.rowId] = light.obj!.isOn;
    }

    protected override void WhenStarted()
    {
        Log.Info(firstLights.ToString(), this);
        SetIinitialStates();
    }

    private static List<ActionBase> Collect(GameObject lamps, LightType type) => lamps.GetAllBelow<ActionBase>().FindAll(action => type switch
    {
        LightType.GameObjectSwap => action is ActionGameObjectSwap,
        LightType.SpriteSwap => action is ActionSpriteSwap,
        LightType.GameObjectActivator => action is ActionGameObjectActivator,
        _ => action is ActionBaseAnimator,
    });

    private void Turn(bool on)
    {
        isOn = on;
        SetLights();
    }

    private void SetIinitialStates()
    {
        for (var i = 0; i < lights.Length; i++)
        {
            if (lights[i]?.lights.OrNull()?.crossSceneReference.Target is not { } lamps)
            {
                Log.Info($"ERROR the {i}nd light reference is null", GameObject);
                continue;
            }

            var row = lights[i];
            var actions = Collect(lamps, row.lightType);
            if (actions.Count > 0 && row.isOn?.Length != actions.Count) row.isOn = new bool[actions.Count];
            for (var j = 0; j < actions.Count; j++)
            {
                var light = new LightActionElement { obj = actions[j], elemid = i, rowId = j };
                elements.Add(light);
                if (firstLights) SetSingleLight(light, isOn);
                else Drive(light);
            }
        }
    }

    private void SetSingleLight(LightActionElement light, bool setOn)
    {
        var row = lights[light.elemid];
        row.isOn![light.rowId] = setOn != row.isOnByDefault;
        Drive(light);
    }

    /// <summary>Brings an action to what its row remembers of it.</summary>
    private void Drive(LightActionElement light)
    {
        if (light.obj.OrNull() is not { } action) return;

        var row = lights[light.elemid];
        var animator = action as ActionBaseAnimator;
        animator?.dispatchEvents = row.dispatchAnimatorEvents;
        if (row.isOn![light.rowId]) action.Execute();
        else action.Revert();
        animator?.dispatchEvents = true;
    }

    /// <summary>A row: all actions of one kind on and below an object.</summary>
    [Serializable]
    public class LightElement
    {
        public LightType lightType;
        public bool dispatchAnimatorEvents;
        public DynamicGetReference? lights;

        /// <summary>Its lights shine while their actions are reverted.</summary>
        public bool isOnByDefault;

        /// <summary>Which of its actions are executed.</summary>
        public bool[]? isOn;
    }

    /// <summary>One action, its row, and its place in that row.</summary>
    [Serializable]
    public class LightActionElement
    {
        public ActionBase? obj;
        public int elemid;
        public int rowId;
    }
}
