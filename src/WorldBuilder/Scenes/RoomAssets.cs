using System.Text.Json;
using FastSerializer;

namespace WorldBuilder.Scenes;

/// <summary>
/// Lists, for each scene, every asset that its objects can refer to. Saves name assets by the hash of their path, which
/// therefore has to be the only one of its kind in the whole family of games.
/// </summary>
internal sealed class RoomAssets(Resources resources)
{
    private readonly Dictionary<int, string> _known = [];

    /// <summary>Things also come into saves that no room lists: a gift, or what a template brings along.</summary>
    public void CheckAllNames()
    {
        foreach (var name in resources.Paths.SelectMany(ShippedAssets.NamesAt)) HashOf(name);
    }

    public void Write(IEnumerable<string> paths, Utf8JsonWriter writer)
    {
        writer.WriteStartObject();
        writer.WriteStartArray(nameof(ResourcesContainer.Entries));
        foreach (var name in paths.SelectMany(NamesOf))
        {
            writer.WriteStartObject();
            writer.WriteString(nameof(ResourcesContainer.ContainerEntry.Asset), name);
            writer.WriteNumber(nameof(ResourcesContainer.ContainerEntry.Hash), HashOf(name));
            writer.WriteEndObject();
        }

        writer.WriteEndArray();
        writer.WriteEndObject();
    }

    /// <summary>One path may stand for several things: a picture and its sprite, a template and its components.</summary>
    private IEnumerable<string> NamesOf(string path)
    {
        if (!ShippedAssets.IsTemplate(path)) return ShippedAssets.NamesAt(path);

        var kinds = resources.Get<GameObject>(path)!.Components.Select(static component => component.GetType()).Distinct();
        return [path, .. kinds.Select(kind => ShippedAssets.NameOfPart(path, kind))];
    }

    private int HashOf(string name)
    {
        var hash = NameHash.Of32(name);
        if (_known.TryAdd(hash, name) || _known[hash] == name) return hash;

        throw new WorldError(name, 0, $"saves could not tell this from \"{_known[hash]}\": give one of them another name");
    }
}
