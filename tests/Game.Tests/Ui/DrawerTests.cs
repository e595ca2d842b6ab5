/*
 * Plays the drawer that shows the characters of all rooms as photographs on cards, from which a
 * finger can take them into the current room. A typical test starts in a room, opens a page with
 * Choose, lifts somebody with Lift, LiftOff or PullOut, and then looks at Cards, IsHere and the
 * person. Another Start or a walk to another room follows where it matters what was saved. LiftOff
 * leaves the finger down, so the test itself has to let go, over the room or over the drawer.
 */
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.UI;

namespace Game.Tests.Ui;

public sealed class DrawerTests : MenuPlay
{
    /// <summary>
    /// The rooms are visited first so that their people are known and the crowd is large enough to
    /// need several frames.
    /// </summary>
    [Fact]
    public void A_crowd_is_read_over_several_frames_and_a_pause_between_them_loses_nobody()
    {
        Start("street");
        foreach (var room in (string[])["kitchen", "square", "cafe", "park", "salon"]) Game.GoTo(room);
        var everybody = Listed();

        Rooms.GoToRoom("kitchen");
        // Stops in the first frame in which the kitchen is there and somebody is listed, after 300
        // frames at the latest. The two checks that follow prove that the pause really falls in
        // the middle of the reading.
        for (var i = 0; i < 300 && !(Rooms.CurrentRoom?.Name == "kitchen" && Listed().Count > 0); i++) Game.Stage.RunFrame(Game.Frame);
        Assert.True(Rooms.IsChangingRoom);
        Assert.InRange(Listed().Count, 1, everybody.Count - 1);
        Game.Stage.Device.Pause();
        Game.Stage.Device.Resume();
        Game.WaitForRoom();
        Assert.Equal(everybody, Listed());

        Start("street");
        Assert.Equal(everybody, Listed());

        List<string> Listed() => [.. Drawer.GetLoadedCharacters().Select(static person => person.Name).Order()];
    }

    /// <summary>
    /// After 0.15 seconds there is one card and after a second there are three, so the cards come
    /// little by little. While noa is in the hand she is drawn in the drawer's layer and above it;
    /// on the floor she belongs to the kitchen, which a new start and a look into the street
    /// confirm.
    /// </summary>
    [Fact]
    public void A_child_from_another_room_comes_out_and_lives_here_from_then_on()
    {
        Start("street");
        Game.GoTo("kitchen");
        Choose("Boys", wait: 0.15f);
        Assert.Single(Cards);
        Game.Run(1);
        Assert.Equal(["ben", "noa", "sami"], Cards.Order());

        Lift("noa");
        var noa = Person("noa");
        Assert.True(noa.Get<Draggable>()!.IsInHand && IsHere("noa"));
        Assert.True(noa.Get<SortingGroup>()!.SortingLayer == Drawer.Get<SortingGroup>()!.SortingLayer && noa.Get<SortingGroup>()!.SortingOrder > 0);
        Game.Play("0.3 up");
        Game.Run(1.2f);
        Assert.Equal("floor", noa.Transform.Parent!.Name);
        Assert.DoesNotContain("noa", Cards);

        Start("kitchen");
        Assert.True(IsHere("noa"));
        Game.GoTo("street");
        Assert.False(IsHere("noa"));
    }

    /// <summary>Sleepers, sitters, a cookie in a hand, a hat, and one of the sister's people. At home it is somebody out of view.</summary>
    [Theory]
    [InlineData("bedroom", "pip", "Babies", "street", false)]
    [InlineData("living", "tom", "Men", "street", true)]
    [InlineData("garden", "frieda", "Women", "street", false)]
    [InlineData("reef", "marina", "Women", "street", true, "merfolk")]
    [InlineData("bedroom", "pip", "Babies", "bedroom", true)]
    [InlineData("shop", "milo", "Boys", "shop", false)]
    [InlineData("garden", "frieda", "Women", "garden", true)]
    public void Who_is_lifted_and_let_go_over_the_drawer_has_not_left_home(string home, string who, string page, string from, bool overTheRoom, string game = "roomfolk")
    {
        Start(home, game: game);
        var before = Describe();
        Start(from == home ? home : "kitchen");
        if (from != home) Game.GoTo(from);
        else Rooms.MoveCamera(-Person(who).Transform.Position.x);

        Choose(page, wait: 2);
        // The second round shows that the first left nothing behind that would hinder another
        // lift.
        for (var i = 0; i < 2; i++)
        {
            LiftOff(who, up: 25);
            if (overTheRoom) Game.Play("0 move 800 250\n0.5 move 640 650\n0.6 move 640 650");
            Game.Play("0 up");
            Game.Run(1);
            Assert.Contains(who, Cards);
        }

        if (from == home) Assert.Equal(before, Describe());
        Start(from);
        Assert.Equal(from == home, IsHere(who));
        Start(home, game: game);
        Assert.Equal(before, Describe());

        // Puts into one line what could get lost on the way: the things she carries, her state,
        // her parent, her place and her order of drawing.
        string Describe()
        {
            var person = Person(who);
            var things = string.Join(' ', person.GetAllBelow<Draggable>().Select(static thing => thing.Name));
            return $"{things}, {person.state} in {person.Transform.Parent!.Name} at {person.Transform.Position}, {person.Get<SortingGroup>()!.SortingOrder}";
        }
    }

    /// <summary>Her own room would not know of it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_gets_or_loses_something_while_she_is_lifted_stays_here_with_it(bool gets)
    {
        // In one case frieda gets a teddy, in the other she drops her hat while she is over the
        // room. Letting go over the drawer would normally send her home; after the change she has
        // to belong to the street, and the hat must not turn up a second time in the garden.
        Start("garden");
        Game.GoTo("street");
        Choose("Women", wait: 2);
        LiftOff("frieda", up: 25);
        Game.Play("0 move 800 250\n0.5 move 800 250");
        var frieda = Person("frieda");
        if (gets) frieda.socketData.handRight!.HoldMe(Game.Find("teddy").GameObject);
        else frieda.socketData.hat!.TryToRemoveAll(drop: true, supressErrors: false);
        Game.Run(0.5f);
        Game.Play("0 move 640 650\n0.2 up");
        Game.Run(1);
        Assert.Contains("frieda", Cards);

        Start("street");
        Assert.Equal(Rooms.CurrentRoom!.SaveScene, Person("frieda").GameObject.Scene);
        Assert.Equal(gets, Game.Find("teddy").IsChildOf(Person("frieda").Transform));
        Assert.Equal(gets, Game.Find("sun-hat").IsChildOf(Person("frieda").Transform));
        Game.GoTo("garden");
        Assert.False(IsHere("frieda"));
        Assert.DoesNotContain(Rooms.CurrentRoom.SaveScene!.GetAll<Draggable>(includeInactive: true), static thing => thing.Name == "sun-hat");
    }

    [Fact]
    public void Who_is_lifted_a_little_while_she_falls_comes_down_all_the_same()
    {
        Start("kitchen");
        Game.LookAt("mia");
        Game.Play($"0 down {Game.At("mia")}\n0.3 move {Game.At("mia", up: 3.5f)}\n0.4 up");
        Rooms.MoveCamera(Rooms.CurrentRoom!.RightLimit);
        // The drawer is opened while mia is still in the air, and single frames run until her card
        // is there. The check of IsFalling after it makes sure that the lift really interrupts a
        // fall.
        Drawer.Open(5, force: false);
        while (!Cards.Contains("mia")) Game.Run(Game.Frame);
        Assert.True(Person("mia").Get<Draggable>()!.IsFalling);
        LiftOff("mia", up: 25);
        Game.Play("0 up");
        Game.Run(1.5f);
        Assert.Equal(0.35f, Person("mia").Get<Draggable>()!.GetLowestPoint, 0.01f);
    }

    /// <summary>
    /// Being lifted must not count as having come out, or the cafe would no longer fetch jay.
    /// </summary>
    [Fact]
    public void Who_was_only_lifted_still_waits_where_a_new_room_expects_him()
    {
        Start("kitchen");
        Game.GoTo("street");
        Choose("Teen Boys", wait: 2);
        LiftOff("jay", up: 25);
        Game.Play("0 up");
        Game.Run(1);
        Game.GoTo("cafe");
        Assert.True(IsHere("jay"));
    }

    /// <summary>Hugo's and Sami's first rooms would fetch them if they still waited there.</summary>
    [Fact]
    public void Two_fingers_take_two_friends_out_and_both_stay()
    {
        Start("kitchen");
        Drawer.Open(-1, force: false);
        Game.Run(2.5f);
        Take("sami", 1);
        Take("hugo", 2);
        Game.Play("0 up 1\n0.2 up 2");
        Game.Run(1);
        foreach (var who in (string[])["sami", "hugo"]) Assert.True(IsHere(who) && Rooms.CharacterWasLoaded((CharacterTag)Person(who).Get<Shareable>()!.shareableTag!), who);
        Game.GoTo("garden");
        Assert.False(IsHere("hugo"));
        Game.GoTo("workshop");
        Assert.False(IsHere("sami"));

        // The fingers end at x 300 and 600. The first is still down when the second begins, so
        // both people are in hand at the same time.
        void Take(string who, int finger)
        {
            var (x, y) = PhotographOf(who);
            Game.Play($"0 down {x} {y} {finger}\n0.3 move {300 * finger} 250 {finger}\n1 move {300 * finger} 250 {finger}");
        }
    }

    [Fact]
    public void Whoever_is_taken_out_brings_a_shadow_and_the_others_close_up_slowly()
    {
        Start("street");
        Game.GoTo("kitchen");
        Choose("Boys", wait: 1.5f);
        var (noa, last) = (Person("noa").Transform, Cards[^1]);
        Assert.NotEqual("noa", last);
        var card = Drawer.GetAllBelow<MenuCharacterElement>().Find(card => card.character!.Name == last)!.Transform;
        var place = card.Position.x;
        Game.Ran += Look;
        Lift("noa");
        Game.Run(1);
        Game.Ran -= Look;
        Assert.Null(noa.Find("Shadow")!.DrawnShift);

        // Runs at each Ran of the game. Between two looks the last card may move only a little, so
        // a jump into the gap would fail. Once noa is out, her shadow has to be drawn within 0.1
        // of her feet; a shift of null means that it is drawn where it stands.
        void Look()
        {
            Assert.InRange(card.Position.x - place, -0.6f, 0.3f);
            place = card.Position.x;
            if (!noa.GameObject.IsActiveInHierarchy) return;

            var (shadow, feet) = (noa.Find("Shadow")!, noa.GetChild(0).Position);
            var seen = System.Numerics.Vector2.Transform(new(shadow.Position.x, shadow.Position.y), shadow.DrawnShift ?? System.Numerics.Matrix3x2.Identity);
            Assert.InRange(new Vector2(seen.X - feet.x, seen.Y - feet.y).Length, 0, 0.1f);
        }
    }

    /// <summary>From the middle of a card, in pixels.</summary>
    [Theory]
    [InlineData(400, 30, false)]
    [InlineData(400, 90, false)]
    [InlineData(10, 40, true)]
    [InlineData(400, 300, true)]
    public void A_swipe_along_the_drawer_slides_it_and_a_pull_upwards_takes_somebody_out(int sideways, int up, bool comesOut)
    {
        Start("street");
        foreach (var room in (string[])["kitchen", "square", "cafe", "park", "salon", "street"]) Game.GoTo(room);
        Choose("Women", wait: 3);
        var who = Cards[0];
        var photograph = Drawer.GetAllBelow<MenuCharacterElement>().Find(card => card.character!.Name == who)!.captureImage!.Transform;
        var rest = photograph.LocalPosition;
        Game.Play($"0 tap Element: {who}\n0.2 picture drawer-hop.png");
        Assert.True(photograph.LocalPosition.y > rest.y + 5);
        Game.Run(1);
        Assert.Equal(rest, photograph.LocalPosition);

        Vector2 card = Camera.Main!.WorldToScreen(photograph.Position);
        // The camera counts from the bottom and the script from the top, hence 720 minus y; 60
        // pixels more lead up to the middle of the card. A photograph at height 110 is touched at
        // 550.
        var (x, y) = ((int)card.x, 720 - (int)card.y - 60);
        Game.Play($"0 down {x} {y}\n0.4 move {x + sideways} {y - up}");
        Assert.Equal(comesOut, IsHere(who));
    }

    /// <summary>
    /// The second shoe is the one whose original is set. When the first is taken off in the
    /// kitchen, no shoe with the second one's name may be left in the street without its original,
    /// whether noa stays or is sent on to another room.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_second_shoe_of_a_pair_that_is_taken_off_does_not_stay_behind_at_home(bool isSentOn)
    {
        Start("street");
        Game.GoTo("kitchen");
        Choose("Boys");
        PullOut("noa");
        var second = Person("noa").GetAllBelow<DraggableTwins>().Single(static shoe => shoe.original != null);
        var name = second.Name;
        second.original!.socketHandlerBase!.DiscardFromCurrentSocket(drop: true);
        Game.Run(1);
        if (isSentOn) Rooms.CurrentRoom!.RoomSaver.MoveGameObjectToRoom(Person("noa").GameObject, "closet");

        Game.GoTo("street");
        Assert.DoesNotContain(Rooms.CurrentRoom!.SaveScene!.GetAll<DraggableTwins>(includeInactive: true), shoe => shoe.Name == name && shoe.original == null);
    }

    /// <summary>
    /// The lamp is let go at height 680 of 720, over the open drawer. Its lower edge has to come to
    /// rest near the floor of the room and not down where the finger was.
    /// </summary>
    [Fact]
    public void What_hovers_does_not_stay_below_the_room_when_it_is_let_go_over_the_drawer()
    {
        Start("reef", game: "merfolk");
        Game.LookAt("Golden lamp");
        Game.Play($"0 down {Game.At("Golden lamp")}\n0.3 move 640 300");
        Drawer.Open(0, force: false);
        Game.Play("1 move 640 680\n1.2 up\n2 move 0 0 9");
        Assert.InRange(Game.Find<Draggable>("Golden lamp").draggableCollider!.WorldBounds.Min.y, -0.2f, 0.5f);
    }

    [Fact]
    public void A_sideways_drag_slides_the_strip_and_takes_nobody_out()
    {
        Start("street");
        Game.GoTo("kitchen");
        Drawer.Open(-1, force: false);
        Game.Run(2.5f);
        var cards = Cards;
        var first = Drawer.GetBelow<MenuCharacterElement>()!.Transform;
        var before = first.Position.x;

        Game.Play($"0 down Element: {cards[3]}\n0.3 move 300 610\n0.5 up");
        Game.Run(1);
        // The first card has to move more than 2 units to the left; the same cards in the same
        // order show that nobody left the strip.
        Assert.True(first.Position.x < before - 2);
        Assert.Equal(cards, Cards);
    }

    [Fact]
    public void A_photograph_is_the_same_by_night_and_with_shut_eyes()
    {
        Start("kitchen");
        Game.LookAt("mia");
        var byDay = Photograph();
        Choose("Daytime", wait: 3);
        Assert.Equal("choice-sun", Menus.menuMain!.ButtonAt(MenuMain.DaytimeButton)!.Get<Image>()!.Sprite!.Name);
        var face = Person("ben").GetBelow<CharacterFace>()!;
        // Cancels the scheduled calls first, so that none of them opens the eyes again during the
        // test.
        face.CancelCalls();
        face.EyesClose();
        var light = face.visualData.eyes!.Light;
        Assert.NotEqual(Color.White, light);

        var byNight = Photograph();
        // Up to 50 texels may differ by more than 8 in red. The face itself has to be as before
        // afterwards, with shut eyes and in the light of the night.
        Assert.InRange(byDay.Zip(byNight).Count(static texel => Math.Abs(texel.First.r - texel.Second.r) > 8), 0, 50);
        Assert.Equal((face.visualData.eyesClose, light), (face.visualData.eyes.Sprite, face.visualData.eyes.Light));

        // The texels are copied before the second Choose, because that closes the page and its
        // texture must then be gone.
        Color32[] Photograph()
        {
            Choose("Boys");
            var texture = ThingInSight.Find("Element: ben/Photograph")!.Get<Image>()!.Sprite!.Texture;
            var texels = texture.Pixels.ToArray();
            Assert.Contains(texels, static texel => texel.a == 255);
            Choose("Boys");
            Assert.False(texture.IsAlive());
            return texels;
        }
    }

    [Fact]
    public void The_cards_still_show_people_when_a_toy_camera_has_taken_a_photo()
    {
        Start("living");
        Press("toy-camera");
        Game.GoTo("street");
        Choose("Men", wait: 2);
        Game.KeepPicture("drawer-after-a-photo.png");
        // Needed before the next check, which would also pass without a single card.
        Assert.NotEmpty(Cards);
        Assert.All(Drawer.GetAllBelow<MenuCharacterElement>(), static card => Assert.Contains(card.captureImage!.Sprite!.Texture.Pixels.ToArray(), static texel => texel.a == 255));
    }

    [Fact]
    public void Who_is_put_away_keeps_the_cup_and_comes_out_elsewhere()
    {
        Start("kitchen");
        var hand = Person("mia").socketData.handRight!;
        var glass = Platform.Object.Copy(Game.Stage.Resources.Get<GameObject>("glass")!, Rooms.CurrentRoom!.SaveScene!);
        // Without tweens the glass is in the hand at once, and no frames have to run.
        Assert.True(hand.TryToReceive(glass.Get<DraggableSocketHandler>()!, null, null, ReceivingSetting.DisableTweens));
        Game.LookAt("mia");
        Choose("Girls");
        Assert.DoesNotContain("mia", Cards);
        PutAway("mia");
        Assert.False(IsHere("mia"));
        Assert.Contains("mia", Cards);

        // The walk to the street and the new start in the garden make sure that mia and her glass
        // come from what was saved.
        Game.GoTo("street");
        Start("garden");
        Choose("Girls");
        PullOut("mia");
        Assert.True(IsHere("mia") && Person("mia").Get<DraggableSocketHandler>()!.Enabled);
        Assert.StartsWith("glass", Person("mia").socketData.handRight!.FirstHeld()!.Name);
    }

    /// <summary>
    /// The heart is set in the closet although mia stands in the kitchen. It has to hold in another
    /// room, after a new start and in the sister's game, and it can be taken back from there. The
    /// last call names nobody and so expects an empty page.
    /// </summary>
    [Fact]
    public void A_heart_on_somebody_of_another_room_is_kept_everywhere()
    {
        Start("kitchen");
        Game.GoTo("closet");
        Choose("Girls");
        Click("Element: mia/Heart");

        Game.GoTo("tower");
        AssertFavourites("mia");
        Start("kitchen");
        Game.GoTo("closet");
        AssertFavourites("mia");
        Start("closet", game: "merfolk");
        AssertFavourites("mia");
        Click("Element: mia/Heart");
        Start("kitchen");
        Game.GoTo("closet");
        AssertFavourites();

        void AssertFavourites(params string[] names)
        {
            Choose("Favourites");
            Assert.Equal(names, Cards);
        }
    }

    /// <summary>
    /// Opening the page poses tom for his photograph, and that may not change his seat, his place
    /// or what he holds. Only pulling him out empties the seat, and he keeps the thing in his hand.
    /// </summary>
    [Fact]
    public void Posing_leaves_a_sitter_seated_and_pulling_out_frees_the_seat()
    {
        Start("living");
        Rooms.MoveCamera(Rooms.CurrentRoom!.RightLimit);
        var tom = Person("tom");
        var (seat, place) = (tom.Get<DraggableSocketHandler>()!.CurrentSocket!, tom.Transform.Position);
        Choose("Men");
        Assert.Equal((CharacterState.Sitting, seat.Transform, place, 1), (tom.state, tom.Transform.Parent, tom.Transform.Position, tom.socketData.handRight!.Count));

        PullOut("tom");
        Assert.Equal((0, 1), (seat.Count, tom.socketData.handRight.Count));
        Assert.Equal(View.x, tom.Transform.Position.x, 1f);
    }

    /// <summary>
    /// The baby is looked for by its state, so the test does not depend on who sleeps there. Out of
    /// bed it has to stand, with its mouth in use and its shadow on, as these belong to being
    /// awake.
    /// </summary>
    [Fact]
    public void Who_slept_in_another_room_comes_out_awake_and_can_eat()
    {
        Start("bedroom");
        var sleeper = Rooms.CurrentRoom!.SaveScene!.GetAll<CharacterController>().First(static person => person is { isSleeping: true, age: CharacterAge.Baby }).Name;
        Game.GoTo("garden");
        Choose("Babies");
        PullOut(sleeper);
        var baby = Person(sleeper);
        Assert.Equal((CharacterState.Standing, true, true), (baby.state, baby.socketData.mouth!.Enabled, baby.Transform.Find("Shadow")!.GameObject.IsActive));
    }

    /// <summary>
    /// The shadow is off behind the stall in the street, and that must not go with finn into the
    /// kitchen.
    /// </summary>
    [Fact]
    public void Who_stood_behind_a_stall_has_a_shadow_elsewhere()
    {
        Start("street");
        Assert.False(IsShown("finn/Shadow"));
        Game.GoTo("kitchen");
        Choose("Teen Boys");
        PullOut("finn");
        Assert.True(IsShown("finn/Shadow"));
    }

    [Fact]
    public void A_friend_from_another_room_sleeps_on_when_the_room_is_left()
    {
        Start("bedroom");
        Choose("Babies");
        PullOut("bo");
        Put("bo", "bed/Inside");
        GoOutAndReturn();
        Assert.True(Person("bo").isSleeping);
    }

    [Fact]
    public void A_save_in_any_frame_finds_everybody_once_and_above_the_floor()
    {
        Start("kitchen");
        Game.LookAt("mia");
        // Pauses 0 to 9 frames after the drawer was told to open, so that the save meets it in
        // different stages of its work.
        for (var frames = 0; frames < 10; frames++)
        {
            Drawer.Open(4, force: false);
            Game.Run(frames * Game.Frame);
            Game.Stage.Device.Pause();
            AssertAllIsWhole();
            Game.Stage.Device.Resume();
            Game.Run(0.1f);
        }

        // Snatched from the card and still over the drawer.
        foreach (var leave in new Action[] { () => Start("kitchen"), GoBack })
        {
            Game.Run(0.6f);
            Game.LookAt("mia");
            Choose("Boys");
            var who = Cards[0];
            Game.Play($"0 down Element: {who}\n0.1 move 110 500");
            Assert.True(IsHere(who));
            leave();
            AssertAllIsWhole();
            Assert.True(IsHere(who));
        }

        void GoBack()
        {
            Game.Play("0 key escape\n1 up");
            Game.GoTo("menu");
            Game.GoTo("kitchen");
        }

        // Nobody may be below the floor, and the first child of each has to sit at zero, so
        // nothing of a pose or a lift remains in what was saved.
        static void AssertAllIsWhole()
        {
            foreach (var person in Stage.Current.Scenes.GetAll<CharacterController>(includeInactive: true))
            {
                Assert.True(Person(person.Name).Transform.Position.y >= 0, person.Name);
                Assert.Equal(Vector3.Zero, person.Transform.GetChild(0).LocalPosition);
            }
        }
    }

    [Fact]
    public void The_view_stays_down_at_the_foot_of_the_tower_and_comes_back_to_its_top()
    {
        Start("tower");
        Choose("Babies");
        var lowered = View.y;
        // An open drawer lowers the view by 2.74, from 3.84 to 1.10.
        Assert.Equal(3.84f - 2.74f, lowered, 0.01f);
        Game.Stage.Screen.Resize(700, 1000);
        Rooms.MoveCamera(0);
        Game.Run(0.1f);
        Lift("bo", 350, 900);
        Game.Run(0.5f);
        Assert.Equal(lowered, View.y);
        var cover = Drawer.GetBelow<Image>()!.WorldBounds;
        // With the view that much lower, the cover has to reach from above the floor at 0 to below
        // -2.73, also on the tall screen.
        Assert.True(cover.Max.y > 0 && cover.Min.y < -2.73f);
        Game.Play("0 up");
        Game.Run(0.5f);
        Assert.Contains("bo", Cards);
        Click("Ring/Middle", wait: 1);
        Assert.False(Drawer.isOpen);

        Rooms.MoveCamera(0, 20);
        var top = View;
        // The first pass pauses while the drawer is still coming up, the second with the drawer
        // shut. Both have to end with the drawer closed and the view back at the top of the tower.
        foreach (var opens in new[] { true, false })
        {
            if (opens) Choose("Babies", wait: 0.2f);
            Game.Play("0 pause\n0.1 resume");
            Game.Run(1);
            Assert.Equal((top, false), (View, Drawer.isOpen));
        }
    }

    [Fact]
    public void Its_buttons_switch_and_close_it_and_so_does_a_touch_in_the_room()
    {
        Start("kitchen");
        Choose("Babies");
        // Opening the page that is already open must neither close it nor double its cards.
        Drawer.Open(6, force: true);
        Game.Run(1);
        Assert.Equal(["bo"], Cards);
        Assert.Equal(1.1f, View.y, 0.01f);

        Choose("Teen Boys", wait: 2);
        Assert.Equal(["jay"], Cards);
        Drawer.ReloadCharacters();
        Assert.Contains(Person("jay"), Drawer.GetLoadedCharacters());

        Game.LookAt("mia");
        // Whoever is not to be shown in the menu cannot be put away either: mia has to end up in
        // the room and above the floor.
        Person("mia").showInMenu = false;
        PutAway("mia");
        Game.Run(1);
        Assert.True(IsHere("mia") && Person("mia").Transform.Position.y > 0);

        Click("900 430", wait: 1);
        Assert.Equal((false, 3.84f), (Drawer.isOpen, View.y));
    }

    /// <summary>
    /// The listeners are added when the drawer is already open, so the first thing told is the
    /// closing of page 6. Each change tells of the old page first and then of the new one, although
    /// the drawer stays up: place, view and isOpen are checked in each of 40 frames. Choosing the
    /// page that is open closes the drawer.
    /// </summary>
    [Fact]
    public void Another_face_of_the_ring_changes_the_people_and_neither_drawer_nor_view_moves()
    {
        Start("kitchen");
        Choose("Babies");
        var rest = (Drawer.Transform.Position, View);
        List<string> told = [];
        Drawer.OnClosed += category => told.Add("closed " + category);
        Drawer.OnOpened += category => told.Add("opened " + category);

        foreach (var (button, people) in new[] { ("Teen Boys", new[] { "jay" }), ("Favourites", []), ("Babies", ["bo"]) })
        {
            Click("Menu Button " + button, wait: 0);
            for (var frame = 0; frame < 40; frame++)
            {
                Game.Run(Game.Frame);
                Assert.Equal((rest, true), ((Drawer.Transform.Position, View), Drawer.isOpen));
            }

            Assert.Equal(people, Cards);
            Assert.Equal(people.Length == 0, Drawer.nobody!.GameObject.IsActive);
        }

        Assert.Equal(["closed 6", "opened 2", "closed 2", "opened 7", "closed 7", "opened 6"], told);
        Choose("Babies");
        Assert.Equal((false, 3.84f), (Drawer.isOpen, View.y));

        // The last of two quick taps counts, also while the drawer is coming up.
        Choose("Teen Boys", wait: 0.1f);
        Click("Menu Button Babies", wait: 1.5f);
        Assert.Equal((rest, "bo"), ((Drawer.Transform.Position, View), Assert.Single(Cards)));
    }

    /// <summary>By so many pixels; the finger stays down.</summary>
    private void LiftOff(string who, int up)
    {
        var (x, y) = PhotographOf(who);
        // The second move goes to the same place and only lets time pass, so that the finger is at
        // rest when the test goes on.
        Game.Play($"0 down {x} {y}\n0.15 move {x} {y - up}\n0.3 move {x} {y - up}");
    }

    /// <summary>Where it is on the screen.</summary>
    private static (int x, int y) PhotographOf(string who)
    {
        var photograph = Drawer.GetAllBelow<MenuCharacterElement>().Find(card => card.character!.Name == who)!.captureImage!.Transform;
        Vector2 place = Camera.Main!.WorldToScreen(photograph.Position);
        // Turns the height from the bottom into the script's height from the top. The 720 is the
        // height of the screen, so this no longer fits once a test has resized it.
        return ((int)place.x, 720 - (int)place.y);
    }
}
