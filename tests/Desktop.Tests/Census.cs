using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Skins;
using Framework.Extensions;

namespace Desktop.Tests;

/// <summary>
/// Goes through all rooms of both games in a copy of somebody's saves, and compares what it meets with the games as they
/// come. Tests that do so take turns, since a process plays one game at a time.
/// </summary>
internal sealed class Census
{
    private static readonly Lazy<Census> s_asDesigned = new(static () =>
    {
        var empty = Directory.CreateTempSubdirectory("roomfolk-fresh-");
        var census = new Census(empty.FullName);
        empty.Delete();
        return census;
    });

    /// <summary>By their numbers: whoever moves in while it counts is met twice, and is one all the same.</summary>
    private readonly Dictionary<int, string> _met = [];

    /// <summary>The names of the things that the games came with.</summary>
    private readonly string[] _designed;

    private readonly HashSet<int> _people = [];
    private readonly List<(string Thing, string How, string Room)> _outOfReach = [];
    private readonly List<string> _complaints = [];

    private Census(string saves)
    {
        using var copy = new CopiedFolder(saves);
        var ledger = new Ledger(copy.Folder);
        _complaints.AddRange(ledger.Check());
        foreach (var name in OpenGame.Family)
        {
            using var game = new OpenGame(copy.Folder, name);
            foreach (var room in game.Walk()) Count(game, room);
            LookIntoDrawer(game);
        }

        _complaints.AddRange(ledger.Check());
        var designed = ledger.Things.Values.Where(static thing => !thing.IsMadeInPlay).ToList();
        _complaints.AddRange(designed.Where(thing => !_met.ContainsKey(thing.Id)).Select(static thing => $"In a file, but in no room: {thing}."));
        _designed = [.. designed.Select(static thing => thing.Name)];
    }

    /// <summary>What is lost, there twice or out of reach, and what the games complain of on the way.</summary>
    /// <param name="saves">The folder that the program was given as --data.</param>
    public static List<string> Check(string saves)
    {
        var (designed, found) = (s_asDesigned.Value, new Census(saves));
        var (before, after) = (designed._designed.ToLookup(static name => name), found._designed.ToLookup(static name => name));
        return
        [
            .. designed._complaints.Union(found._complaints),

            // What is lost before the first save of its room never gets a number.
            .. from name in designed._designed.Union(found._designed)
               where before[name].Count() != after[name].Count()
               select $"{name}: {before[name].Count()} as designed, {after[name].Count()} now.",

            // Some things wait out of reach until something is solved or opened.
            .. from odd in found._outOfReach
               where !designed._outOfReach.Contains(odd)
               select $"{odd.Thing} in the {odd.Room} {odd.How}.",
        ];
    }

    private void Count(OpenGame game, Room room)
    {
        // The button with the palette takes them away.
        foreach (var look in room.SaveScene!.GetAll<Skin>()) look.SetActive(false);

        // A plate that was saved in the air breaks now, and its shards lie for a while.
        var reach = new Reach(game, room);
        var odd = room.SaveScene.GetAll<Draggable>(includeInactive: true).FindAll(thing => thing != null && reach.WhyNot(thing) is not null);
        if (odd.Count > 0) game.Run(6);

        foreach (var thing in room.SaveScene.GetAll<Draggable>(includeInactive: true))
        {
            if (thing.GameObject.HideFlags == Object.DoNotSave) continue;

            _met[OpenGame.NumberOf(thing.GameObject)] = thing.Name;
            if (thing.Get<CharacterController>() is { showInMenu: true }) _people.Add(OpenGame.NumberOf(thing.GameObject));
            if (odd.Contains(thing) && reach.WhyNot(thing) is { } how) _outOfReach.Add((thing.Name, how, room.Name));

            // All games here ship the same pictures, so none has to be put together from what the asset file has kept.
            var isStored = thing.GetAllBelow<SpriteRenderer>(includeInactive: true).Exists(static part => part.Sprite.OrNull()?.Texture.Name == "RuntimeGeneratedAtlass");
            if (isStored) _complaints.Add($"{thing.Name} in the {room.Name} does not show its shipped picture.");
        }

        CountGifts(room.SaveScene);
    }

    /// <summary>Each day that the calendar shows as collected has brought its gift, and no other day has.</summary>
    private void CountGifts(Scene scene)
    {
        var ladder = ManagerRunner.FindManager<DailyGiftManager>()!;
        foreach (var gift in scene.GetAll<DailyGiftBase>(includeInactive: true).Where(gift => ladder.data!.GetDailyGiftIndex(gift) >= 0))
        {
            var isGiven = gift is DailyGiftSkin look ? scene.GetAll<Skin>(includeInactive: true).Exists(thing => thing.Received(look.skinTag)) : !gift.active;
            if (isGiven != ladder.GiftReceived(gift)) _complaints.Add($"{gift.Name} is {(isGiven ? "there" : "missing")} after {ladder.GiftIndex + 1} days.");
        }
    }

    private void LookIntoDrawer(OpenGame game)
    {
        var listed = game.PeopleInDrawer().ToLookup(OpenGame.NumberOf);
        _complaints.AddRange(_people.Where(person => listed[person].Count() != 1).Select(person => $"The drawer has {_met[person]} {listed[person].Count()} times."));
    }
}
