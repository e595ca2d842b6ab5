using Framework.Core.Managers;

namespace WorldBuilder.Scenes;

/// <summary>What must hold between a game's information and the rest of its folder.</summary>
internal sealed class GameRules(Resources resources, List<WorldText> texts)
{
    /// <summary>With the day alone, so that nothing is made again before tomorrow.</summary>
    public static WorldNode Stamped(WorldNode information) =>
        information.With(nameof(GameInformations.DateOfBuild), WorldNode.Parse(FormattableString.Invariant($"{DateTime.Today.Ticks}"), information.File));

    public IEnumerable<WorldError> Check(WorldFile game)
    {
        if (game.Node["information"] is not { } name) yield break;
        if (!resources.Has<GameInformations>(name.AsText()))
        {
            var known = texts.Where(static text => text.Kind == typeof(GameInformations).FullName).Select(static text => Path.GetFileName(text.Path));
            yield return name.Error($"there is no {nameof(GameInformations)} \"{name.AsText()}\".{NearestName.Hint(name.AsText(), known)}");
            yield break;
        }

        // The services ask for the family's folder before the save manager does, and the first answer counts for both.
        var group = resources.Get<GameInformations>(name.AsText())!.AppGroup;
        var folder = game.Node.File[..^Path.GetFileName(game.Node.File).Length];
        foreach (var text in texts.Where(text => text.Kind == typeof(SaveManager).FullName && text.Node.File.StartsWith(folder, StringComparison.Ordinal)))
        {
            var saved = resources.Get<SaveManager>(text.Path)!.GameGroup;
            if (saved != group) yield return text.Node.Error($"the GameGroup \"{saved}\" must be the AppGroup of \"{name.AsText()}\", which is \"{group}\"");
        }
    }
}
