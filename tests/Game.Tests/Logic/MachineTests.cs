/*
 * Checks machines written as JSON scenes, whose components are wired to each other by text such as
 * "/Eye: SetTarget(event)". A test adds the scene to the stage's resources, loads it, carries
 * things over a trigger area with the playground's fingers and then reads a component at the end
 * of the chain. In this way parsing, loading, zones and event wiring are tested together, and a
 * break in any of them shows at the end.
 */
using Framework.Actions;
using Framework.Extensions;
using Game.Tests.Interaction;

namespace Game.Tests.Logic;

/// <summary>A machine as designers write it.</summary>
public sealed class MachineTests : IDisposable
{
    private readonly Playground _room = new();

    public void Dispose() => _room.Dispose();

    /// <summary>The gate asks for the picture of whatever is held before it.</summary>
    [Fact]
    public void A_gate_lets_red_things_in()
    {
        _room.Stage.WaitsForLoads = true;
        // A thing on the step is first given to Eye as its target; then Guard runs with the
        // SpriteRenderer that Eye finds on the thing's child. Guard compares its colour and only
        // then executes Gate. Eye must have its target before Guard asks.
        _room.Stage.Resources.AddScene("scenes/gate", WorldNode.Parse("""
            [
              {
                "name": "Step", "at": [3, 5],
                "components": {
                  "SortingGroup": {}, "BoxCollider2D": { "IsTrigger": true },
                  "Zone": {
                    "SendEnterExitTarget": ["../Eye: SetTarget(event)"],
                    "draggableEnter": ["../Guard: Execute(from ../Eye)"]
                  }
                }
              },
              { "name": "Eye", "components": { "DynamicGetComponent": { "hierarchyExplorers": [{ "find": "ChildByIndex" }], "serializableType": "SpriteRenderer" } } },
              { "name": "Guard", "components": { "ActionConditions": { "modules": [
                { "block": ["target renderer_color == 0.97,0.19,0.18,1"], "executeEvents": ["../Gate: Execute"] }
              ] } } },
              { "name": "Gate", "components": { "ActionGameObjectActivator": {} } }
            ]
            """.Replace("../", "/"), "gate.json"));
        var gate = _room.Stage.Scenes.LoadLater("gate");
        // Divided by 255, these bytes give about 0.973, 0.192 and 0.184, which match the
        // condition's 0.97, 0.19 and 0.18 only when rounded.
        Ball("red", -3, new Color32(0xf8, 0x31, 0x2f, 0xff));
        Ball("blue", -5, new Color32(0, 0, 0xff, 0xff));
        _room.Run(2);
        _room.Carry(-5, 5, 3, 5);
        Assert.False(gate.Scene!.Get<ActionGameObjectActivator>()!.isOn);
        // Blue leaves the step first, so that red arrives on an empty one.
        _room.Carry(3, 5, 6, 8);
        _room.Carry(-3, 5, 3, 5);
        // The activator may have switched off its own object, and a plain Get could then miss it.
        Assert.True(gate.Scene.Get<ActionGameObjectActivator>(includeInactive: true)!.isOn);
    }

    /// <summary>Once for each who comes and once for each who goes, however long they stay.</summary>
    [Fact]
    public void An_area_hands_on_who_comes_and_who_goes()
    {
        _room.Stage.WaitsForLoads = true;
        _room.Stage.Resources.AddScene("scenes/mat", WorldNode.Parse("""
            [
              { "name": "Mat", "at": [3, 5], "components": { "SortingGroup": {}, "BoxCollider2D": { "IsTrigger": true }, "Zone": { "SendEnterExitTarget": ["/Seen: AddValue(event, -1)"] } } },
              { "name": "Seen", "components": { "DataHolderTransform": {} } }
            ]
            """, "mat.json"));
        var mat = _room.Stage.Scenes.LoadLater("mat");
        foreach (var finger in (int[])[1, 2])
        {
            _room.Item("ball " + finger, -finger, 5, floats: true);
            _room.Down(-finger, 5, finger);
            _room.Move(-finger - 0.1f, 5, finger);
            _room.Move(3, 5, finger);
        }

        _room.Run(30);
        var seen = mat.Scene!.Get<DataHolderTransform>()!;
        // Both things have lain on the mat for 30 frames, but each is listed once: staying sends
        // nothing.
        Assert.Equal(2, seen.Count);
        _room.Move(3, 9, 1);
        // Leaving sends the thing again, so one departure adds one entry to the two arrivals.
        Assert.Equal(3, seen.Count);
    }

    /// <summary>
    /// The picture goes on the first child because that is where the machine's ChildByIndex looks
    /// for it.
    /// </summary>
    private void Ball(string name, float x, Color color) =>
        _room.Item(name, x, 5, floats: true).Transform.GetChild(0).GameObject.Add<SpriteRenderer>().Color = color;
}
