/*
 * Drags things about the street and the garden with a scripted finger, and checks where they end
 * up and how much of them shows. The tests for visibility first count the pixels of the thing
 * where it lies at the start, then compare later counts with that number. CountPixels gets its
 * number from two pictures, with and without the thing, and Pixel turns places in the world into
 * the coordinates of the finger's script.
 */
using System.Runtime.InteropServices;
using Content.Common;

namespace Game.Tests.Content;

/// <summary>Whatever is let go stays in sight, as the pictures of the game show it.</summary>
public sealed class InSightTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-sight").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory]
    [InlineData("street", "floor/duckling", "pickup")]
    [InlineData("street", "floor/duckling", "bus")]
    [InlineData("street", "floor/duckling", "fruit-stall")]
    [InlineData("garden", "Lawn/watering-can", "shed")]
    [InlineData("garden", "sandpit/Sand/toy-car", "sandpit")]
    [InlineData("garden", "sandpit/Sand/toy-car", "fountain")]
    [InlineData("garden", "sandpit/Sand/toy-car", "top crate")]
    public void What_is_let_go_on_something_large_does_not_vanish_behind_it(string room, string small, string large)
    {
        using var game = new PlayedGame(_folder, room);
        var thing = game.Find(small);
        game.LookAt(small);
        var whole = CountPixels(game, thing);
        Assert.True(whole > 500);

        game.LookAt(large);
        var middle = game.Find(large).Position.x;
        // Three offsets and four heights make twelve drops for each pair.
        foreach (var right in (float[])[-1.4f, 0, 1])
        {
            foreach (var height in (float[])[1.1f, 1.5f, 1.9f, 2.3f])
            {
                // It is brought within reach of the finger, which does the rest.
                thing.Position = new Vector3(middle + 4.5f, 0.8f);
                game.Play($"0 down {Pixel(thing.Position)}\n0.2 move {Pixel(new Vector3(middle + right, height))}\n0.5 up");
                game.Run(0.9f);

                // The drag starts 4.5 right of the middle and ends at most 1 right of it. A finger
                // that missed would leave the thing at least 3.5 off, and its pixels would prove
                // nothing.
                Assert.Equal(middle + right, thing.Position.x, 0.5f);
                var seen = CountPixels(game, thing);
                // Whole numbers are divided here: with a whole of 501 the limit is 125, so 126
                // pixels must show.
                Assert.True(seen > whole / 4, $"{seen} of {whole} pixels show after letting go at {right}, {height}");
            }
        }
    }

    [Theory]
    [InlineData("pickup")]
    [InlineData("bus")]
    public void What_was_put_down_in_the_place_of_a_vehicle_shows_when_that_is_back(string vehicle)
    {
        using var game = new PlayedGame(_folder, "street");
        var thing = game.Find("floor/duckling");
        game.LookAt("floor/duckling");
        var whole = CountPixels(game, thing);

        game.LookAt(vehicle);
        var middle = game.Find(vehicle).Position.x;
        var trip = game.Find<RoundTrip>(vehicle);
        trip.SetOff();
        // The vehicle needs time to leave, since the thing is to be dropped where it stood.
        game.Run(3);
        thing.Position = new Vector3(middle + 2, 0.8f);
        game.Play($"0 down {Pixel(thing.Position)}\n0.2 move {Pixel(new Vector3(middle, 1.15f))}\n0.5 up");
        Assert.Equal(middle, thing.Position.x, 0.5f);
        while (trip.WayLeft > 0) game.Run(0.5f);
        game.Run(1);

        Assert.True(CountPixels(game, thing) > whole * 0.8f);
    }

    [Fact]
    public void Who_looks_over_the_counter_may_stay_behind_it()
    {
        using var game = new PlayedGame(_folder, "street");
        game.LookAt("fruit-stall");
        var finn = game.Find("finn");
        var place = finn.Position;
        // The finger lifts finn high, comes back down and lets go below the point where it took
        // hold, so he should end a little lower than he stood.
        game.Play($"0 down {game.At("finn", 0, 0.6f)}\n0.3 move {game.At("finn", 0, 2)}\n0.6 move {game.At("finn", 0, 0.4f)}\n0.9 up");
        game.Run(1);
        Assert.True(finn.Position.y < place.y - 0.05f);
        Assert.True(finn.Position.y > game.Find("fruit-stall").Position.y);
    }

    private static string Pixel(Vector3 place)
    {
        // The script counts y from the top, the camera from the bottom: at a height of 720, a y of
        // 200 becomes 520.
        var pixel = Camera.Main!.WorldToScreen(place);
        return FormattableString.Invariant($"{pixel.x:0} {Stage.Current.Screen.Height - pixel.y:0}");
    }

    /// <summary>Those that look different without the thing.</summary>
    private static int CountPixels(PlayedGame game, Transform thing)
    {
        // Where something covers the thing, both pictures are the same, so only its visible pixels
        // count.
        var look = thing.Find("Look")!.Get<SpriteRenderer>()!;
        using var with = game.TakePicture();
        look.Enabled = false;
        using var without = game.TakePicture();
        look.Enabled = true;

        // Four bytes are compared as one int, so a pixel that differs in several channels counts
        // once.
        ReadOnlySpan<int> a = MemoryMarshal.Cast<byte, int>(with.GetPixelSpan()), b = MemoryMarshal.Cast<byte, int>(without.GetPixelSpan());
        var count = 0;
        for (var i = 0; i < a.Length; i++) count += a[i] == b[i] ? 0 : 1;
        return count;
    }
}
