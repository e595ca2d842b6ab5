/*
 * Drops guests of several sizes on seats and beds and checks whether they sit, sleep or stand, and
 * where. Each test starts a game in one room and takes its places from SeatsOf. Bring hangs a new
 * guest beside a seat, and Hold then carries the guest so that the hips, not the finger, come to
 * the wanted spot. Neighbouring seats share a zone, which is why some tests go zone by zone.
 * Guests are destroyed after their round, because one left behind would take a place from the
 * next.
 */
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Game.Tests.Content;

/// <summary>People of all sizes try every seat and bed of a room, and stand before it.</summary>
public sealed class SeatTests : IDisposable
{
    /// <summary>From the middle of a face to the far end of an eye, and from the middle of a head to the end of most hair.</summary>
    private const float FacesApart = 1.25f;

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-seats").FullName;

    /// <summary>
    /// The games are held by using declarations inside the tests, so they have closed their files
    /// before xUnit calls this.
    /// </summary>
    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory]
    [InlineData("living")]
    [InlineData("street")]
    [InlineData("garden")]
    [InlineData("kitchen")]
    [InlineData("square")]
    [InlineData("salon")]
    public void Large_and_small_sit_with_their_hips_on_the_seat(string room)
    {
        using var game = new PlayedGame(_folder, room);
        // Seats that are taken from the start are passed over, for a guest could not get in.
        foreach (var seat in SeatsOf(room).Where(static seat => seat.Count == 0 && seat.HasTag(SocketTagValues.AREA_CHARACTER_SITTING)))
        {
            // A choosy seat is for children.
            foreach (var who in new[] { seat.Get<SocketLimiter>() is null ? "ada" : "ben", "pip" })
            {
                var guest = Bring(game, who, seat);
                Hold(game, guest, seat.Transform.Position);

                // Being a child of the seat shows that the guest was really taken in; the hips
                // must then be within 0.05 of its height.
                Assert.Same(seat.Transform, guest.Transform.Parent);
                Assert.Equal(seat.Transform.Position.y, guest.Hips.y, 0.05f);
                Platform.Object.Destroy(guest.GameObject);
                // Gives the destruction time to take effect, so that the seat is free for the next
                // guest.
                game.Run(0.1f);
            }
        }
    }

    [Theory]
    [InlineData("living")]
    [InlineData("street")]
    [InlineData("bedroom")]
    [InlineData("tower")]
    [InlineData("clinic")]
    [InlineData("reef", "merfolk")]
    [InlineData("tide-hall", "merfolk")]
    public void All_find_a_place_of_their_own_and_whoever_finds_none_stands_before_it(string room, string family = "roomfolk")
    {
        using var game = new PlayedGame(_folder, room, game: family);
        foreach (var seats in SeatsOf(room).GroupBy(static seat => seat.zone!).ToList())
        {
            // Whoever is there from the start has to go, or fewer guests than seats would find a
            // place. The copy of the list is needed because destroying a sitter can change it.
            foreach (var sitter in seats.SelectMany(static seat => seat.elements).ToList()) Platform.Object.DestroyNow(sitter.GameObject);

            // All are let go at the very same spot.
            var isForBabies = seats.All(static seat => !seat.HasTag(SocketTagValues.AREA_CHARACTER_SITTING) && !seat.HasTag(SocketTagValues.AREA_CHARACTER_SLEEPING));
            // The mean of the seats: with seats at 2, 3 and 7 all guests are dropped at 4, at the
            // height of the first seat.
            var middle = new Vector2(seats.Average(static seat => seat.Transform.Position.x), seats.First().Transform.Position.y);
            List<CharacterBase> guests = [];
            // The bound is inclusive, so there is one guest more than there are seats: three seats
            // get four guests, and one must be refused.
            for (var i = 0; i <= seats.Count(); i++)
            {
                // Pip, the small one, comes where no seat of the zone takes larger people or where
                // the first seat has a limiter; elsewhere it is ada.
                guests.Add(Bring(game, isForBabies || seats.First().Get<SocketLimiter>() is not null ? "pip" : "ada", seats.First()));
                Hold(game, guests[^1], middle);
            }

            var seated = guests.FindAll(static guest => guest.Get<SocketHandlerBase>()!.InSocket).OrderBy(static guest => guest.Transform.Position.x).ToList();
            Assert.Equal(seats.Count(), seated.Count);
            // Each guest is paired with the neighbour to the left: places 1, 3 and 6 give the
            // pairs 3 and 1, and 6 and 3. The gap must grow with the head of the one on the right;
            // a head scale of 0.8 asks for more than 1.0.
            Assert.All(seated.Skip(1).Zip(seated), pair =>
                Assert.True(pair.First.Transform.Position.x - pair.Second.Transform.Position.x > FacesApart * pair.First.Head!.Transform.LocalScale.x, Name(seats.Key)));

            var refused = Assert.Single(guests, static guest => !guest.Get<SocketHandlerBase>()!.InSocket);
            // More than one unit below the seats means standing on the floor, not hanging in the
            // air where the finger let go.
            Assert.True(refused.Transform.Position.y < middle.y - 1, Name(seats.Key));
            var top = refused.Get<Draggable>()!.GetHighestPoint;
            // Only sitters whose head is lower than the top of the one standing could be covered,
            // so only these need the distance to the side. Sleepers are left out.
            Assert.All(seated.FindAll(sitter => sitter.state == CharacterState.Sitting && sitter.Head!.Transform.Position.y < top), sitter =>
                Assert.True(MathF.Abs(sitter.Transform.Position.x - refused.Transform.Position.x) > FacesApart * sitter.Head!.Transform.LocalScale.x, Name(seats.Key)));
            foreach (var guest in guests) Platform.Object.DestroyNow(guest.GameObject);
        }
    }

    [Fact]
    public void Friends_let_go_together_sit_and_stand_side_by_side()
    {
        using var game = new PlayedGame(_folder, "tower");
        var seats = SeatsOf("tower").FindAll(static seat => seat.zone is ZoneSocketDistributor);
        var middle = new Vector2(seats.Average(static seat => seat.Transform.Position.x), seats[0].Transform.Position.y);
        List<CharacterBase> friends = [];
        var script = "";
        foreach (var (who, finger) in new[] { ("ada", 1), ("otto", 2), ("ben", 3) })
        {
            var friend = Bring(game, who, seats[0]);
            // The fingers start 1.6 units apart, at 1.6, 3.2 and 4.8, so that each gets its own
            // friend.
            friend.Transform.Position += new Vector3(finger * 1.6f, 0);
            var grip = FaceOf(friend);
            // All three fingers go down, move and lift at the same times. Adding the grip and
            // taking off the hips brings each pair of hips to the same middle, wherever the finger
            // holds.
            script += $"0 down {game.At(grip)} {finger}\n0.4 move {game.At(middle + grip - friend.Hips)} {finger}\n0.6 up {finger}\n";
            friends.Add(friend);
        }

        // Finger 9 holds nothing; its move at two seconds only keeps the game running until all
        // have settled.
        game.Play(script + "2 move 0 0 9");
        Assert.Equal(2, friends.Count(static friend => friend.state == CharacterState.Sitting));
        var places = friends.Select(static friend => friend.Transform.Position.x).Order().ToList();
        // This includes the friend who found no seat and stands.
        Assert.All(places.Skip(1).Zip(places), static pair => Assert.True(pair.First - pair.Second > 1.2f));
    }

    [Theory]
    [InlineData("living")]
    [InlineData("bedroom")]
    [InlineData("kitchen")]
    [InlineData("square")]
    [InlineData("clinic")]
    [InlineData("tower")]
    public void Whoever_is_let_go_with_the_feet_on_the_floor_stands_there(string room)
    {
        using var game = new PlayedGame(_folder, room);
        // Seats five units up or higher are left out, and one seat for each zone is enough.
        foreach (var seat in SeatsOf(room).Where(static seat => seat.Transform.Position.y < 5).DistinctBy(static seat => seat.zone))
        {
            foreach (var depth in new[] { 0.4f, 0.7f })
            {
                var guest = Bring(game, "otto", seat);
                var feet = new Vector2(seat.Transform.Position.x, depth);
                // Hold wants the place of the hips, so their distance from the feet is added. With
                // hips 1.5 above the feet, a depth of 0.4 becomes 1.9.
                Hold(game, guest, feet + guest.Hips - (Vector2)guest.Transform.Position);

                Assert.True(guest.state == CharacterState.Standing, Name(seat));
                Assert.Equal(feet.x, guest.Transform.Position.x, 0.2f);
                Assert.Equal(feet.y, guest.Transform.Position.y, 0.2f);
                Platform.Object.DestroyNow(guest.GameObject);
            }
        }
    }

    [Theory]
    [InlineData("bedroom")]
    [InlineData("living")]
    [InlineData("living", "roomfolk", 1.3f, 0.1f)] // there it lies farther left than elsewhere
    [InlineData("clinic")]
    [InlineData("reef", "merfolk")]
    public void Whoever_is_laid_onto_a_pillow_sleeps_there(string room, string family = "roomfolk", float left = 0.7f, float up = -0.1f)
    {
        using var game = new PlayedGame(_folder, room, game: family);
        if (room == "living")
        {
            game.LookAt("wall-bed");
            // Comes before SeatsOf, which has to see the bed as it is after the tap.
            game.Tap("wall-bed/Front", up: 2.2f);
        }

        // The loose comparison also finds the beds that only babies may use. Below, the exact tag
        // decides whether nana and ben try the bed as well.
        foreach (var bed in SeatsOf(room).FindAll(static seat => seat.HasTag("area_character_sleeping", exactComparison: false)))
        {
            foreach (var sleeper in bed.elements.ToList()) Platform.Object.DestroyNow(sleeper.GameObject);

            // The pillow lies left of the chin.
            var pillow = (Vector2)bed.Transform.Position + new Vector2(-left, up);
            foreach (var who in bed.HasTag(SocketTagValues.AREA_CHARACTER_SLEEPING) ? new[] { "nana", "ben", "pip" } : ["pip"]) Lay(who, FaceOf);

            // So small that it hangs in one berth, and not before the pillow of the next.
            Lay("pip", static guest => guest.Transform.Find("Body/Torso/Leg Right/Leg Right Lower")!.Get<Collider2D>()!.WorldBounds.center);

            // Grip picks the part of the body that is to come to the pillow: the face at first, a
            // lower leg in the last call.
            void Lay(string who, Func<CharacterBase, Vector2> grip)
            {
                var guest = Bring(game, who, bed);
                // Turns a place for the grip into one for the hips. With the grip 0.5 left of the
                // hips, the hips go 0.5 right of the pillow, and the grip is right on it.
                Hold(game, guest, pillow + guest.Hips - grip(guest));

                Assert.True(guest.Transform.Parent == bed.Transform, $"{who}, {Name(bed)}");
                Assert.Equal(CharacterState.Sleeping, guest.state);
                Platform.Object.DestroyNow(guest.GameObject);
            }
        }
    }

    [Theory]
    [InlineData("bedroom")]
    [InlineData("clinic")]
    [InlineData("reef", "merfolk")]
    public void Whoever_is_set_down_at_a_bedside_stands_there(string room, string family = "roomfolk")
    {
        using var game = new PlayedGame(_folder, room, game: family);
        var bed = SeatsOf(room).Find(static seat => seat.HasTag(SocketTagValues.AREA_CHARACTER_SLEEPING))!;
        foreach (var sleeper in bed.elements.ToList()) Platform.Object.DestroyNow(sleeper.GameObject);

        // Before the empty bed, and so small that the face is far below the pillow.
        var place = (Vector2)bed.Transform.Position;
        var baby = Bring(game, "pip", bed);
        // The hips are held 1.6 below the bed's place, where a guest must stand and not be drawn
        // into bed.
        Hold(game, baby, place + new Vector2(-0.7f, -1.6f));
        Assert.Equal(CharacterState.Standing, baby.state);
        Platform.Object.DestroyNow(baby.GameObject);

        var child = Bring(game, "ben", bed);
        // The child has to fall asleep here, since the last two checks need a bed that is taken.
        Hold(game, child, place);

        // Her face is right before the child's.
        var nana = Bring(game, "nana", bed);
        Hold(game, nana, place + new Vector2(-0.7f, -0.1f) + nana.Hips - FaceOf(nana));
        Assert.Equal(CharacterState.Standing, nana.state);
        // Nana must not push the child out of bed or wake it.
        Assert.Equal(CharacterState.Sleeping, child.state);
    }

    /// <summary>Where people sit or sleep. Not what drives off under them: pets ride there, too.</summary>
    private static List<Socket> SeatsOf(string room)
    {
        // The loose comparison lets in the variants of both tags, such as those for babies.
        var seats = ManagerRunner.FindManager<RoomManager>()!.CurrentRoom!.SaveScene!.GetAll<Socket>().FindAll(static socket =>
            (socket.HasTag("area_character_sitting", exactComparison: false) || socket.HasTag("area_character_sleeping", exactComparison: false))
            && !socket.HasTag(SocketTagValues.AREA_PET_SITTING));
        // The tests loop over this list, and with an empty one they would pass without checking
        // anything.
        Assert.NotEmpty(seats);
        return seats;
    }

    private static Vector2 FaceOf(CharacterBase somebody) => somebody.Transform.Find("Body/Head/Touch")!.Get<Collider2D>()!.WorldBounds.center;

    private static string Name(Component seat) => $"{seat.Transform.Parent?.Name}/{seat.Name}";

    /// <summary>Somebody new hangs beside the seat, in front of all that is in the room.</summary>
    private static CharacterBase Bring(PlayedGame game, string who, Socket seat)
    {
        var place = seat.Transform.Position;
        game.LookAt(place);
        // The guest appears 4.2 units towards the middle of the room, so as not to touch the seat:
        // a seat at 3 gives -1.2, one at -3 gives 1.2. The height is at least 2.6.
        var guest = Platform.Object.Copy(game.Stage.Resources.Get<GameObject>(who)!, new Vector3(place.x + (place.x > 0 ? -4.2f : 4.2f), MathF.Max(2.6f, place.y - 0.5f)), Quaternion.Identity, seat.GameObject.Scene);
        guest.Get<Draggable>()!.StayWhereMade();
        guest.Get<SortingGroup>()!.SortingOrder = 32700;
        game.Run(0.1f);
        return guest.Get<CharacterBase>()!;
    }

    /// <summary>Takes somebody by the head, holds the hips to a place and lets go.</summary>
    private static void Hold(PlayedGame game, CharacterBase guest, Vector2 hips)
    {
        var grip = FaceOf(guest);
        // A short lift of 0.3 comes before the long way. The finger moves to the hips' goal plus
        // its own distance from the hips, and after it lifts, 0.7 seconds remain for the guest to
        // settle.
        game.Play($"0 down {game.At(grip)}\n0.1 move {game.At(grip + Vector2.Up * 0.3f)}\n0.3 move {game.At(hips + grip - guest.Hips)}\n0.5 up\n1.2 move 0 0 9");
    }
}
