/*
 * Reads a sign from JSON, copies it and clicks the copy, whose listener then has to switch on the
 * Word below it.
 */
namespace Game.Tests.Ui;

public sealed class ClickEventTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void A_designer_wires_a_button_in_a_world_file()
    {
        _stage.Resources.AddTemplate("templates/sign", WorldNode.Parse(
            """
            {
              "components": { "ClickEvent": { "Clicked": { "listeners": [{ "targetObject": "./Word", "methodName": "SetActive", "boolParameters": [{ "value": true }] }] } } },
              "children": [{ "name": "Word", "active": false }]
            }
            """, "sign.json"));
        // The listener's path "./Word" has to lead to the child of this copy.
        var sign = Object.Copy(_stage.Resources.Get<GameObject>("sign")!);

        // The template names only a ClickEvent, and that is found as the Button.
        sign.Get<Button>()!.Click();

        Assert.True(sign.Transform.Find("Word")!.GameObject.IsActive);
    }
}
