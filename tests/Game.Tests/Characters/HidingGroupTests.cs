/*
 * Tests that a worn thing with a HidingGroupMember switches off the matching parts of a body and
 * gives them back when it goes. The constructor builds a small body with a socket in its head, and
 * the tests put wigs into that socket and read Hidden. The member's settings decide where the
 * search starts and which parts match.
 */
using Framework.Core.Sockets;
using Framework.Extensions;
using Game.Tests.Interaction;
using static Framework.Extensions.HidingGroupMember;

namespace Game.Tests.Characters;

public sealed class HidingGroupTests : IDisposable
{
    private readonly Playground _ground = new();
    private readonly Transform _body = new GameObject("Body").Transform;
    private readonly Socket _socket;

    public HidingGroupTests()
    {
        var head = new GameObject("Head", _body).Transform;
        new GameObject("Hair", head).Add<SpriteRenderer>();
        _ = new GameObject("Hairpin", head);
        _ = new GameObject("Chest hair", new GameObject("Torso", _body).Transform);
        // The socket is moved under the head, because the search for parts starts from where the
        // wig is held: its current parent is the head, and the second one up is the body.
        _socket = _ground.Socket("Socket", 0, 0, "wig");
        _socket.Transform.SetParent(head);
    }

    /// <summary>
    /// The search has to include inactive parts, as the ones it is looking for are switched off.
    /// </summary>
    private string Hidden => string.Join(", ", _body.GetAllBelow<Transform>(includeInactive: true).Where(part => !part.GameObject.IsActive).Select(part => part.Name));

    public void Dispose() => _ground.Dispose();

    /// <summary>
    /// The text "HAIR" matches whatever its case, so from the body it finds the chest hair too. A
    /// type narrows the match: Hairpin has no SpriteRenderer and stays. The byName text picks a
    /// part to search in; "TORS" will do, but a sensitive search needs the exact "Torso". Nine
    /// parents up there is nothing, so nothing is hidden.
    /// </summary>
    [Theory]
    [InlineData(SelectParent.CurrentParent, 0, null, false, null, "Hair, Hairpin")]
    [InlineData(SelectParent.CurrentParent, 0, null, false, typeof(SpriteRenderer), "Hair")]
    [InlineData(SelectParent.Self, 0, null, false, null, "")]
    [InlineData(SelectParent.NthParent, 2, null, false, null, "Hair, Hairpin, Chest hair")]
    [InlineData(SelectParent.NthParent, 2, "TORS", false, null, "Chest hair")]
    [InlineData(SelectParent.NthParent, 2, "Tors", true, null, "")]
    [InlineData(SelectParent.NthParent, 2, "Torso", true, null, "Chest hair")]
    [InlineData(SelectParent.NthParent, 9, null, false, null, "")]
    public void AThingHidesWhatItIsToldToEachTimeItIsPutOn(SelectParent parent, int nth, string? byName, bool sensitive, Type? type, string hidden)
    {
        var wig = Apply(_ground.Item("wig", 3, 3, floats: true, fits: "wig").GameObject, parent, type is null ? [] : [type], ["HAIR"]);
        (wig.nth, wig.byName, wig.sensitiveSearch) = (nth, byName, sensitive);

        // The second round shows that taking the wig off leaves nothing behind that would spoil
        // the next wearing.
        for (var time = 0; time < 2; time++)
        {
            _socket.HoldMe(wig.GameObject);
            Assert.Equal(hidden, Hidden);
            _socket.TryToRemove(wig.GameObject, drop: true, supressErrors: false);
            Assert.Equal("", Hidden);
        }
    }

    [Fact]
    public void WhatTwoHideShowsWhenTheLastIsGone()
    {
        var wigs = new[] { "first", "second" }.Select(name => _ground.Item(name, 3, 3, floats: true, fits: "wig").GameObject).ToList();
        foreach (var wig in wigs) _socket.HoldMe(Apply(wig, SelectParent.CurrentParent, null, ["pin"]).GameObject);

        _socket.TryToRemove(wigs[0], drop: true, supressErrors: false);
        // The hairpin was hidden by both wigs, so it stays hidden as long as one of them is left.
        Assert.Equal("Hairpin", Hidden);
        // The last wig is destroyed instead of being taken off, and that too must release what it
        // hides.
        Platform.Object.DestroyNow(wigs[1]);
        Assert.Equal("", Hidden);
        // Once nobody hides anything, the HidingGroup components have to be gone from the body as
        // well.
        Assert.Empty(_body.GetAllBelow<HidingGroup>(includeInactive: true));
    }
}
