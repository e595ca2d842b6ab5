/*
 * Follows a CharacterHolder from the visit that wakes it to its end: it puts its person into the
 * room unless the player has already taken them out of the drawer. A person who can't be loaded
 * leaves the holder in place for a later visit.
 */
using Framework.Core;
using Framework.Extensions;
using Game.Tests.Ui;

namespace Game.Tests.Characters;

public sealed class CharacterHolderTests : MenuPlay
{
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void AHolderFetchesFromTheDrawerWhomThePlayerHasNotTakenOut(bool wasTakenOut, bool restarts)
    {
        Start("kitchen");
        if (wasTakenOut)
        {
            Choose("Men");
            PullOut("hugo");
        }

        if (restarts) Start("kitchen");
        Game.GoTo("garden");
        Assert.Equal(!wasTakenOut, IsHere("hugo"));
        // The holder is gone in both cases, whether it brought hugo or found him already taken
        // out.
        Assert.Empty(Game.Stage.Scenes.GetAll<CharacterHolder>());

        Start("garden");
        Assert.Equal(!wasTakenOut, IsHere("hugo"));
        if (!wasTakenOut) Assert.Equal(Game.Find("Newcomer").Position.x, Person("hugo").Transform.Position.x, 0.01f);
    }

    [Fact]
    public void AHolderWhosePersonHasNoFileYetWaitsForAnotherVisit()
    {
        Complaints.Expect("Could not load on stage character: ada");
        Start("menu");
        var holder = new GameObject("spot").Add<CharacterHolder>();
        holder.characterTag = Game.Stage.Resources.Get<CharacterTag>("ada");
        Game.GoTo("tower");
        // The failed load leaves the holder alive and with no half-made person below it.
        Assert.True(holder.IsAlive());
        Assert.Empty(holder.Transform.Children);
    }
}
