using Framework.Core;
using Framework.Extensions;

namespace Game.Tests.Characters;

public sealed class CharacterHolderTests : PeoplePlay
{
    [Theory]
    [InlineData("ben", false, true, false)]
    [InlineData("ben", true, false, false)]
    [InlineData("ada", false, false, true)]
    public void AHolderFetchesFromTheDrawerWhomThePlayerHasNotTakenOut(string wanted, bool wasTakenOut, bool isPlaced, bool stays)
    {
        var drawer = new GameObject("drawer").Add<Drawer>();
        foreach (var _ in new[] { "older", "newer" }) drawer.People.Add(Platform.Object.Copy(Game.Stage.Resources.Get<GameObject>("ben")!, drawer.Transform));
        foreach (var person in drawer.People) Platform.Object.DestroyNow(person.Get<global::Content.Common.FirstPlace>());
        drawer.GameObject.SetActive(false);
        var spot = new GameObject("spot").Transform;
        spot.Position = new Vector3(3, 4);
        var holder = spot.GameObject.Add<CharacterHolder>();
        holder.characterTag = Game.Stage.Resources.Get<CharacterTag>(wanted);
        if (wasTakenOut) Rooms.AddCharacterToLoadedList(holder.characterTag!);

        Game.GoTo("menu");

        Assert.Equal(isPlaced ? [drawer.People[1].Transform] : [], spot.Children);
        Assert.Equal(stays, holder.IsAlive());
        if (isPlaced) Assert.Equal(spot.Position, drawer.People[1].Transform.Position);
    }

    [NotSaved]
    private sealed class Drawer : Component, ICharacterDrawer
    {
        public List<GameObject> People { get; } = [];

        public IReadOnlyList<GameObject> GetLoadedCharacters() => People;
    }
}
