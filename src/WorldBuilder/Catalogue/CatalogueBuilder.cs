/*
 * Turns the "main" and "street" trees of a world into one shipped folder: a JSON file holding both
 * trees, a copy of each picture that the promotions name, and a hash over all of these. Build
 * reads the trees and hands them to Ship, which checks them and gathers the bytes of each file in
 * memory before it writes the first one through the cache, so a mistake leaves the shipped files
 * as they were. The pictures are copied from the "pictures" folder of the output, so they have to
 * be drawn before this runs.
 */
using System.Security.Cryptography;
using System.Text;
using HostedDatabaseREST;
using Services.CrossPromo;
using WorldBuilder.Cache;
using WorldBuilder.Scenes;

namespace WorldBuilder.Catalogue;

/// <summary>
/// Ships "main.tree.json" and "street.tree.json" with the pictures that they name. What a game would pass over without a word
/// is a mistake here.
/// </summary>
public static class CatalogueBuilder
{
    public static BuildCache Build(string world, string output)
    {
        var cache = new BuildCache(output, ShippedCatalogue.FolderName);
        var trees = WorldFiles.Read(world, "tree").ToList();
        // A world without trees ships nothing, but Finish still runs and deletes what an earlier
        // build had shipped.
        if (trees.Count > 0) Ship(trees, world, output, cache);
        cache.Finish();
        return cache;
    }

    private static void Ship(List<WorldFile> trees, string world, string output, BuildCache cache)
    {
        // Sorted by title, the list fits the pattern only if it is exactly "main" and "street"; a
        // lone tree, a third one or another title ends in the error.
        if (trees.OrderBy(static tree => tree.Title).ToList() is not [{ Title: "main" } main, { Title: "street" } street])
        {
            throw trees[0].Node.Error("the catalogue is one main.tree.json and one street.tree.json");
        }

        CheckStreet(street.Node);
        var games = new GameFolders(world).All.ConvertAll(static game => game.FolderName);
        var both = main.Node.Record([new("main", main.Node), new("street", street.Node)]);
        // The ordinal order keeps the hash below the same whatever the culture or the order of the
        // promotions. A picture named twice takes one entry.
        var files = new SortedDictionary<string, byte[]>(StringComparer.Ordinal) { [ShippedCatalogue.TreesFileName] = Encoding.UTF8.GetBytes(both.ToString()) };
        foreach (var name in CheckMain(main.Node, games)) files[$"{PictureStore.FolderName}/{name.AsText()}"] = ReadPicture(name, output);

        // Each file adds its 32-byte digest, so three files give 96 bytes to hash. The hash joins
        // the files only afterwards, as it cannot cover itself.
        var hash = Convert.ToHexString(SHA256.HashData([.. files.Values.SelectMany(SHA256.HashData)]));
        files[ShippedCatalogue.HashFileName] = Encoding.UTF8.GetBytes(hash);
        foreach (var (name, bytes) in files)
        {
            // The common hash is the recipe of each file, so one changed picture has the whole
            // folder written again and the files always belong together.
            cache.Make($"{ShippedCatalogue.FolderName}/{name}", hash, path =>
            {
                File.WriteAllBytes(path, bytes);
                return "";
            });
        }
    }

    /// <returns>The names of the pictures.</returns>
    private static List<WorldNode> CheckMain(WorldNode main, List<string> known)
    {
        main.AllowOnly("last_update", "games", "cross_promo", "store");
        if (Needed(Needed(main, "last_update"), "version") is var version && version.AsNumber() <= 0) throw version.Error("the version is above 0");

        var (games, promotions) = (RecordsOf<CrossPromoGame>(Needed(main, "games")), RecordsOf<CrossPromoGameData>(Needed(main, "cross_promo")));
        // Checking both ways finds ids without a partner as well as doubles: with games 1, 2 and
        // promotions 1, 2, 2, the first round stops at game 2, which has two partners.
        foreach (var (records, partners) in new[] { (games, promotions), (promotions, games) })
        {
            foreach (var id in records.Select(static record => Needed(record, "id")))
            {
                if (partners.Count(partner => Needed(partner, "id").AsNumber() == id.AsNumber()) != 1) throw id.Error("each id stands once in \"games\" and once in \"cross_promo\"");
            }
        }

        foreach (var bundle in games.Select(static game => Needed(game, "bundle")))
        {
            if (!known.Contains(bundle.AsText())) throw bundle.Error($"there is no game \"{bundle.AsText()}\".{NearestName.Hint(bundle.AsText(), known)}");
        }

        foreach (var page in main["store"]?.Members ?? [])
        {
            if (!known.Contains(page.Key)) throw page.Value.Error($"there is no game \"{page.Key}\".{NearestName.Hint(page.Key, known)}");
            // Each language of a page needs all three members; the texts are read here but not
            // used further.
            foreach (var text in page.Value.Members.SelectMany(static language => (string[])["name", "about", "get"], static (language, kind) => Needed(language.Value, kind))) text.AsText();
        }

        // Each promotion gives three names, so four promotions give twelve, repeats included.
        return [.. from promotion in promotions from kind in (string[])["icon", "banner", "top_image"] select Needed(Needed(promotion, "texture_names"), kind)];
    }

    private static void CheckStreet(WorldNode streets)
    {
        foreach (var (_, street) in streets.Members)
        {
            // The invariant culture makes a date pass or fail alike on every machine, whatever its
            // language.
            if (Needed(street, "updated") is var date && !DateTime.TryParse(date.AsText(), System.Globalization.CultureInfo.InvariantCulture, out _)) throw date.Error("this is no date");

            foreach (var game in Needed(street, "games").Items) Needed(game, "identifier").AsText();
        }
    }

    private static List<WorldNode> RecordsOf<T>(WorldNode allSeries)
    {
        allSeries.AllowOnly(DatabaseManager.GAME_NAMES);
        List<WorldNode> records = [.. allSeries.Members.SelectMany(static series => series.Value.Members).Select(static record => record.Value)];
        // The public fields of the record type are the allowed members, so a field added to that
        // class is accepted here without a change.
        foreach (var record in records) record.AllowOnly(typeof(T).GetFields().Select(static field => field.Name));
        return records;
    }

    private static byte[] ReadPicture(WorldNode name, string output)
    {
        var folder = Path.Combine(output, "pictures");
        // Comparing with the listed names keeps upper and lower case apart even where the file
        // system does not, and a name with a folder in it matches nothing.
        var known = Directory.GetFiles(folder, "*.png").Select(static file => Path.GetFileName(file)).ToList();
        if (!known.Contains(name.AsText())) throw name.Error($"there is no picture \"{name.AsText()}\".{NearestName.Hint(name.AsText(), known)}");

        var bytes = File.ReadAllBytes(Path.Combine(folder, name.AsText()));
        return bytes.Length <= PictureStore.MostBytes && Texture2D.IsWhole(bytes, PictureStore.LargestSide) ? bytes : throw name.Error("this picture is too large for the catalogue");
    }

    /// <summary>
    /// The error is placed at the record, as a missing member has no place of its own.
    /// </summary>
    private static WorldNode Needed(WorldNode record, string member) => record[member] ?? throw record.Error($"\"{member}\" is missing");
}
