/*
 * Plays random gestures of two fingers on a crowded lawn and then checks that everything still
 * fits together. Each of three visits makes 50 double gestures and ends with a restart, so the
 * state that is judged has been through a save. Hand invents one finger's gesture, AssertWhole
 * judges a person, and the test itself judges the garments. The dice are seeded, so a run that
 * fails can be tried again with its seed.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Game.Tests.Characters;

/// <summary>Two hasty hands dress, seat and tap everybody at once, and the game is closed in the midst of it.</summary>
public sealed class WildDressingTests : PeoplePlay
{
    private static readonly string[] s_things =
        ["ada", "ben", "rosa", "hoodie", "raincoat", "sun-dress", "waistcoat", "tutu", "bee-suit", "clown-wig", "crown", "green-welly", "umbrella", "hair-chalk"];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void EverybodyEndsUpLookingLikeWhatTheyWear(int seed)
    {
        var dice = new Dice(seed);
        Bring("bed", -3.5f, up: 1.6f);
        Bring("chair", 1, up: 1.6f);
        Bring("mannequin", 3.5f, up: 1.2f);
        foreach (var thing in s_things) Bring(thing, dice.Float(-4.5f, 4.5f), up: 0.7f);
        // Inactive garments count too. The number must be the same after each visit, so none may
        // be lost or doubled.
        var garments = InRoom<Outfit>().Count;

        for (var visit = 0; visit < 3; visit++)
        {
            for (var move = 0; move < 50; move++)
            {
                Game.LookAt("chair");
                // Sorting by time weaves both fingers into one script. It also runs both iterators
                // to their end first, so every place is chosen before either finger moves.
                Game.Play(string.Join('\n', Hand(dice, 1).Concat(Hand(dice, 2)).OrderBy(static step => step.At).Select(static step => FormattableString.Invariant($"{step.At:0.00} {step.Does}"))));
            }

            Restart();
            Game.Run(1);
            Assert.Equal(garments, InRoom<Outfit>().Count);
            Assert.All(InRoom<CharacterBase>(), AssertWhole);
            Assert.All(InRoom<Outfit>(), static garment =>
            {
                // A garment has a character exactly while it is in an outfit socket. Without one
                // it shows its folded form and can lie on things. It can be dragged itself unless
                // a CharacterController wears it.
                Assert.Equal(garment.Handler!.CurrentSocket?.HasTag(SocketTagValues.CHARACTER_OUTFIT) == true, garment.character != null);
                Assert.Equal(garment.character == null, garment.foldedParent!.GameObject.IsActive);
                Assert.Equal(garment.character == null, garment.Owner!.supportCollider!.Enabled);
                Assert.Equal(garment.character is not CharacterController, garment.Owner!.draggableCollider!.Enabled);
            });
        }
    }

    private static List<T> InRoom<T>() where T : class => Rooms.CurrentRoom!.SaveScene!.GetAll<T>(includeInactive: true);

    private static void AssertWhole(CharacterBase person)
    {
        var body = person.socketData;
        // Compared as sets, so a clone left behind by a garment that was taken off fails as surely
        // as a missing one.
        Assert.Equal(person.Outfits.Select(static worn => worn.torsoClone![0]!.Transform).ToHashSet(), person.outfitData.torso!.Children.ToHashSet());
        Assert.InRange(person.Outfits.Count(static worn => worn.isShirt), 0, 1);
        if (person is not CharacterController somebody) return;

        var place = somebody.Get<SocketHandlerBase>()!.CurrentSocket;
        Assert.Equal(place is null ? CharacterState.Standing : somebody.IsSleepingSocket(place) ? CharacterState.Sleeping : CharacterState.Sitting, somebody.state);
        Assert.Equal(!somebody.isSleeping, body.mouth!.Enabled);
        // A heavy thing in the hand does not make the hand full.
        Assert.Equal(body.handRight!.Count > 0 && !somebody.DraggableIsHeavy(body.handRight.elements[0]), somebody.handRightFull);
        Assert.Equal(body.wig!.Count == 0, somebody.Head!.GetBelow<CharacterHair>() is not null);
        Assert.Empty(somebody.GetAllBelow<ContextMenuBase>());
    }

    /// <summary>Taps something in view, or carries it to a socket.</summary>
    private static IEnumerable<(float At, string Does)> Hand(Dice dice, int finger)
    {
        var start = dice.Float(0, 0.2f);
        yield return (start, $"down {Somewhere(InRoom<IInput>())} {finger}");
        // On a 0 the move is left out, and the gesture is a tap of a quarter second.
        if (dice.Int(4) > 0) yield return (start + 0.15f, $"move {Somewhere(InRoom<Zone>())} {finger}");
        yield return (start + 0.25f, $"up {finger}");

        string Somewhere<T>(List<T> things)
        {
            var places = things.OfType<IBlocker>().Select(static thing => thing.GetCollider()).Where(static area => area is { IsActiveAndEnabled: true })
                .Select(static area => Camera.Main!.WorldToScreen(area!.WorldBounds.center))
                .Where(static place => place is { x: > 100 and < 1180, y: > 0 and < 720 }).ToList();
            var place = dice.Pick(places);
            // Turns y over, since the script counts from the other edge: 500 becomes 220.
            return FormattableString.Invariant($"{place.x:0} {720 - place.y:0}");
        }
    }
}
