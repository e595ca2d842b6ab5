/*
 * Plays the kitchen in a throwaway folder, takes the worn shirt off ben and compares its collider
 * with its drawn bounds after two seconds.
 */
using Framework.Extensions;

namespace Game.Tests.Content;

public sealed class FirstPlaceTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-first-place").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void What_begins_small_on_a_child_is_touched_all_over_once_it_is_off()
    {
        using var game = new PlayedGame(_folder, "kitchen");
        var shirt = game.Find("ben/Body/Torso/Torso Socket/star-shirt");

        game.Find<CharacterController>("ben").RemoveOutfitShirt();
        game.Run(2);

        // Half widths and lower edges (centre minus extents) are compared, so a box that kept its
        // worn size would fail.
        var (box, picture) = (shirt.Get<BoxCollider2D>()!.WorldBounds, shirt.GetBelow<SpriteRenderer>()!.WorldBounds);
        Assert.Equal(picture.extents.x, box.extents.x, 0.05f);
        Assert.Equal(picture.center.y - picture.extents.y, box.center.y - box.extents.y, 0.05f);
    }
}
