/*
 * Checks the daily gifts and skins of one game against the saved scenes of its rooms. Note must
 * have seen those scenes first; Check then gathers a runner's managers, keeps the noted scenes
 * that its rooms name, and yields a message for each gift or skin that does not fit.
 */
using Framework.Core;
using Framework.Core.Managers;
using Framework.Core.Skins;

namespace WorldBuilder.Scenes;

/// <summary>A gift that cannot be given would only be noticed on its day, and a look that is missing not at all.</summary>
internal sealed class GiftRules
{
    /// <summary>
    /// By the name of the saved scene. Noting a second scene of the same name replaces the first.
    /// </summary>
    private readonly Dictionary<string, (List<DailyGiftBase> Gifts, List<Skin> Things)> _scenes = [];

    /// <summary>Takes note of a room's saved scene, which has been built but not brought to life.</summary>
    public void Note(Scene saved) => _scenes[saved.Name] = (saved.GetAll<DailyGiftBase>(includeInactive: true), saved.GetAll<Skin>(includeInactive: true));

    /// <summary>Checks the managers of one game against the rooms that were noted.</summary>
    public IEnumerable<string> Check(ManagerRunner runner)
    {
        List<ManagerBase> managers = [.. runner.instanceManagers, .. runner.uniqueManagers];
        // Scenes that were not noted drop out here, so the lookups in _scenes further down cannot
        // fail.
        var scenes = managers.OfType<RoomManager>().SelectMany(static rooms => rooms.Rooms).OfType<Room>()
            .Select(static room => room.SaveHierarchy.GetSceneName).Where(_scenes.ContainsKey).ToList();
        var skins = managers.OfType<SkinsManager>().FirstOrDefault()?.data;
        // A game without a gift manager, or with one that has no data, has no days and so no
        // faults in them.
        var days = managers.OfType<DailyGiftManager>().FirstOrDefault()?.data?.dailyGifts ?? [];

        var faults = days.Select((day, index) => CheckDay(day, $"the gift of day {index + 1}", scenes, skins)).OfType<string>();
        return skins is null ? faults : faults.Concat(CheckThings([.. scenes.SelectMany(scene => _scenes[scene].Things)], skins));
    }

    private static IEnumerable<string> CheckThings(List<Skin> things, SkinsManagerData skins)
    {
        foreach (var thing in things)
        {
            foreach (var skinTag in thing.skinTags.Where(skinTag => skins.GetSkinByTag(skinTag.Name) is null))
            {
                yield return $"\"{thing.Name}\" lists the skin \"{skinTag.Name}\", which \"{skins.Name}\" lacks";
            }
        }

        // The things come from all rooms of the game together, so one name used in two different
        // rooms is told as well.
        foreach (var same in things.GroupBy(static thing => thing.Name).Where(static same => same.Count() > 1))
        {
            yield return $"two things with skins are called \"{same.Key}\", and would overwrite each other's: give each a name of its own";
        }
    }

    /// <summary>
    /// Gives the first fault of a day, or null. The scene has to be checked first, because the next
    /// step looks it up in _scenes.
    /// </summary>
    private string? CheckDay(DailyGiftManagerData.Gift day, string what, List<string> scenes, SkinsManagerData? skins)
    {
        var scene = day.scene.GetSceneName;
        if (!scenes.Contains(scene)) return $"{what} names the scene \"{scene}\", which is the saved scene of none of this game's rooms";
        if (!day.HasReference || _scenes[scene].Gifts.Find(gift => gift.Id == day.reference!.Id) is not { } gift) return $"{what} is not in the scene \"{scene}\"";
        if (skins is null) return null;
        // This also turns away a DailyGiftSkin whose skinTag is empty.
        if (gift is not DailyGiftSkin { skinTag: { } skinTag }) return $"{what}, \"{gift.Name}\", is no skin: a game with a skins manager gives nothing else";

        return skins.GetSkinByTag(skinTag.Name) is null ? $"{what} is the skin \"{skinTag.Name}\", which \"{skins.Name}\" lacks" : null;
    }
}
