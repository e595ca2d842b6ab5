/*
 * Turns the recipes of a world into Picture records for others to draw. Read first collects all
 * recipes by name, then has Make work through them; MakeNew tells parts from whole pictures,
 * AddFamily adds the variants, and ReadPiece builds the art. A recipe made from another picture
 * goes back through Find to Make, so the order in the files does not matter. The dictionaries are
 * shared by all these steps without locks, and _recipes has to be filled before the first Make, as
 * Find looks names up in it.
 */
using System.Xml;
using SkiaSharp;

namespace WorldBuilder.Pictures;

/// <summary>
/// Reads the "pictures" files of a world: each is a group of recipes, each recipe one picture or
/// a family of them (the parts of a drawing, its colour variants).
/// </summary>
public sealed class PictureRecipes
{
    /// <summary>
    /// What a recipe and a layer have in common; s_place is for layers alone, s_picture for recipes
    /// alone.
    /// </summary>
    private static readonly string[] s_look = ["set", "svg", "part", "picture", "layers", "recolour", "keep", "drop", "clip", "bites", "inside", "size", "scale"];
    private static readonly string[] s_place = ["at", "turn", "mirrored", "alpha"];
    private static readonly string[] s_picture = ["pivot", "border", "parts", "variants"];

    /// <summary>
    /// Fractions from the lower left, so "top" has y = 1, though drawings count y downwards.
    /// </summary>
    private static readonly Dictionary<string, SKPoint> s_pivots = new()
    {
        ["centre"] = new(0.5f, 0.5f), ["bottom"] = new(0.5f, 0), ["top"] = new(0.5f, 1),
        ["left"] = new(0, 0.5f), ["right"] = new(1, 0.5f),
        ["bottom-left"] = new(0, 0), ["bottom-right"] = new(1, 0), ["top-left"] = new(0, 1), ["top-right"] = new(1, 1),
    };

    private readonly string _world;
    private readonly PictureSet _set;
    private readonly Palette _palette;
    /// <summary>
    /// By full path, so that a drawing named from different folders is parsed once.
    /// </summary>
    private readonly Dictionary<string, SvgDrawing> _drawings = [];
    private readonly Dictionary<string, (string Group, WorldNode Recipe)> _recipes = [];
    private readonly Dictionary<string, Picture> _pictures = [];
    /// <summary>
    /// Names are never taken out, so this holds each recipe that was started, finished or not. A
    /// recipe of parts adds no picture of its own name and is known as done only by this.
    /// </summary>
    private readonly HashSet<string> _beingRead = [];
    /// <summary>
    /// The first error of each recipe. The same object is thrown again, which lets Read tell a
    /// repeat from a new mistake.
    /// </summary>
    private readonly Dictionary<string, WorldError> _mistaken = [];

    private PictureRecipes(string world, PictureSet set)
    {
        _world = world;
        _set = set;
        _palette = Palette.Read(world);
    }

    /// <summary>Every picture that the recipes of a world ask for, but for those with a mistake.</summary>
    public static IReadOnlyCollection<Picture> Read(string world, PictureSet set, List<WorldError> mistakes)
    {
        var recipes = new PictureRecipes(world, set);
        recipes.Collect(mistakes);
        // Taken before the loop adds mistakes of its own. If collecting failed somewhere, errors
        // of single recipes are held back, as they may only follow from what is missing.
        var isComplete = mistakes.Count == 0;
        foreach (var name in recipes._recipes.Keys)
        {
            try
            {
                recipes.Make(name);
            }
            catch (WorldError mistake)
            {
                // A recipe fails again for each that is made from it, and is missed by them when its file cannot be read.
                if (isComplete && !mistakes.Contains(mistake)) mistakes.Add(mistake);
            }
        }

        return recipes._pictures.Values;
    }

    private void Collect(List<WorldError> mistakes)
    {
        foreach (var file in WorldFiles.Read(_world, "pictures", mistakes))
        {
            foreach (var (name, recipe) in file.Node.Members)
            {
                // A name becomes the file name of its PNG and is joined to parts and variants with
                // "-". A refused recipe is not collected.
                if (!name.All(letter => char.IsAsciiLetterLower(letter) || char.IsAsciiDigit(letter) || letter == '-'))
                    mistakes.Add(recipe.Error($"\"{name}\": names of pictures are small letters, digits and -"));
                else if (!_recipes.TryAdd(name, (file.Group, recipe)))
                    mistakes.Add(recipe.Error($"the picture \"{name}\" stands in {_recipes[name].Recipe.File} as well"));
            }
        }
    }

    /// <summary>Makes one recipe's pictures. Another recipe may need them first, so each is made on demand, once.</summary>
    private void Make(string name)
    {
        // This comes first because a failed recipe is in _beingRead too: the next line would
        // return quietly, and Find would blame a loop instead of the real mistake.
        if (_mistaken.TryGetValue(name, out var known)) throw known;
        // If a is made from b and b from a, the second call for a returns here without a picture,
        // and Find reports the loop.
        if (_pictures.ContainsKey(name) || !_beingRead.Add(name)) return;
        try
        {
            MakeNew(name);
        }
        catch (WorldError mistake)
        {
            // An error passes through each recipe that was waiting for this one, and is noted for
            // all of them on its way.
            _mistaken[name] = mistake;
            throw;
        }
    }

    private void MakeNew(string name)
    {
        var (group, recipe) = _recipes[name];
        recipe.AllowOnly([.. s_look, .. s_picture]);
        if (recipe["parts"]?.AsFlag() == true)
        {
            if (recipe["size"] is { } size) throw size.Error("parts keep their measures to each other: use \"scale\" for all of them");
            var drawing = Drawing(recipe["svg"] ?? throw recipe.Error("\"parts\" needs an \"svg\""));
            // A recipe "bear" with the parts "head" and "arm" gives "bear-head" and "bear-arm",
            // each with its own variants, and no picture "bear".
            foreach (var part in drawing.Parts) AddFamily(recipe, PartPicture($"{name}-{part}", group, recipe, drawing, part));
            return;
        }
        // A single part of a drawing also goes through PartPicture, so that it keeps its joint and
        // its place in the whole; all else is read as a plain piece.
        AddFamily(recipe, recipe["part"] is { } only && recipe["svg"] is { } svg
            ? PartPicture(name, group, recipe, Drawing(svg), CheckedPart(Drawing(svg), only))
            : new Picture(name, group, ReadPiece(recipe), ReadPivot(recipe["pivot"]), null, null, ReadBorder(recipe)));
    }

    private void AddFamily(WorldNode recipe, Picture picture)
    {
        // The picture as the recipe gives it is always added, beside its variants.
        Add(recipe, picture);
        foreach (var variant in recipe["variants"]?.Items ?? [])
        {
            var swap = _palette.Swap(variant);
            // Only a bare drawing can be asked this; cut or layered art is recoloured without the
            // check.
            if (picture.Piece.Art is SvgDrawing drawing && !drawing.IsChangedBy(swap))
            {
                // Shoes look the same on every skin: no copies of them.
                if (recipe["parts"] is not null) continue;
                throw variant.Error($"\"{variant.AsText()}\" would change nothing: the drawing has none of the colours that this swap of {WorldFiles.Palette} begins with");
            }

            // The swap works on the finished art, after the recipe's own recolouring and cuts.
            // "cap" with the swap "red" becomes "cap-red".
            var art = picture.Piece.Art.With(swap);
            Add(recipe, picture with { Name = $"{picture.Name}-{variant.AsText()}", Piece = picture.Piece with { Art = art } });
        }
    }

    private void Add(WorldNode recipe, Picture picture)
    {
        // Only walls come near it; all others would have to be drawn to be measured.
        var art = picture.Piece.Art;
        if (art.HasFixedEdges && Math.Max(art.Bounds.Width, art.Bounds.Height) * picture.Piece.Scale / Piece.PixelsPerUnit > PictureBuilder.LargestSide)
            throw recipe.Error($"a picture is at most {MathF.Floor(PictureBuilder.LargestSide)} units long: lay several side by side");
        // Names of recipes are unique already; this catches made-up ones, such as the variant
        // "cap-red" of "cap" when a recipe "cap-red" was made before.
        if (!_pictures.TryAdd(picture.Name, picture)) throw recipe.Error($"there are two pictures \"{picture.Name}\"");
    }

    private Picture PartPicture(string name, string group, WorldNode recipe, SvgDrawing drawing, string part)
    {
        var joint = drawing.PivotOf(part);
        var piece = new Piece(Changed(recipe, drawing.Part(part)), null, ReadScale(recipe));
        // A pivot in the recipe beats the joint of the drawing, so the joint is passed on only
        // without one. The origin is that of the whole drawing, which gives all its parts a common
        // point to be put together from.
        return new Picture(name, group, piece, ReadPivot(recipe["pivot"]), recipe["pivot"] is null ? joint : null,
            new SKPoint(drawing.Box.MidX, drawing.Box.Bottom), ReadBorder(recipe));
    }

    private Piece ReadPiece(WorldNode recipe)
    {
        var size = (float?)recipe["size"]?.AsNumber();
        // A missing size is null, which this comparison lets pass.
        if (size <= 0) throw recipe["size"]!.Error("the size must be above 0");
        // The first of "set", "svg", "picture" and "layers" that is present decides. Only "set"
        // cannot do without a size; the others can go by their scale.
        if (recipe["set"] is { } entry)
            return new Piece(Changed(recipe, _set.Draw(entry)), size ?? throw recipe.Error("\"size\" is missing: the longer side, in units"));
        if (recipe["svg"] is { } file)
            return new Piece(Changed(recipe, recipe["part"] is { } part ? Drawing(file).Part(CheckedPart(Drawing(file), part)) : Drawing(file)), size, ReadScale(recipe));
        if (recipe["picture"] is { } other)
        {
            var piece = Find(other).Piece;
            // Scales multiply: a picture of scale 2 used at 0.5 ends at 1. Its size is taken over
            // unless the recipe gives one; its pivot and border are not.
            return new Piece(Changed(recipe, piece.Art), size ?? piece.Size, piece.OwnScale * ReadScale(recipe));
        }
        // A layer is read by ReadPiece as well, so it may itself consist of layers.
        if (recipe["layers"] is { } layers)
            return new Piece(Changed(recipe, new Composition([.. layers.Items.Select(ReadLayer)])), size, ReadScale(recipe));
        throw recipe.Error("this picture needs a \"set\", \"svg\", \"picture\" or \"layers\" to be made from");
    }

    private Layer ReadLayer(WorldNode layer)
    {
        layer.AllowOnly([.. s_look, .. s_place]);
        var at = layer["at"]?.AsNumbers(2) ?? [0, 0];
        // The turn is in degrees. An alpha outside 0 to 1 is brought to the nearer end, so 1.5
        // draws as 1.
        return new Layer(ReadPiece(layer), new SKPoint((float)at[0], (float)at[1]), (float)layer.NumberOr("turn", 0),
            layer["mirrored"]?.AsFlag() ?? false, (float)Math.Clamp(layer.NumberOr("alpha", 1), 0, 1));
    }

    /// <summary>
    /// Finds a picture by name and makes it first if need be. For "chair-leg-red" that is neither a
    /// recipe nor made yet, each recipe whose name and a "-" begin it, such as "chair" or
    /// "chair-leg", is made before giving up.
    /// </summary>
    private Picture Find(WorldNode name)
    {
        if (_recipes.ContainsKey(name.AsText())) Make(name.AsText());
        if (_pictures.TryGetValue(name.AsText(), out var picture)) return picture;
        // Make has returned without a picture although the recipe was started, so this request
        // came from within its own making.
        if (_beingRead.Contains(name.AsText())) throw name.Error($"the picture \"{name.AsText()}\" is made from itself");

        // It may be a part or variant of a recipe not made yet.
        foreach (var recipe in _recipes.Keys.Where(recipe => name.AsText().StartsWith(recipe + "-")).ToList()) Make(recipe);
        if (_pictures.TryGetValue(name.AsText(), out picture)) return picture;
        throw name.Error($"there is no picture \"{name.AsText()}\".{NearestName.Hint(name.AsText(), _recipes.Keys.Union(_pictures.Keys))}");
    }

    private IArtwork Changed(WorldNode recipe, IArtwork art)
    {
        // Shapes are chosen first, since that needs the drawing itself and a CutArtwork hides it;
        // recolouring follows, and cutting comes last.
        if ((recipe["keep"] ?? recipe["drop"]) is { } shapes) art = ChooseShapes(recipe, art, shapes);
        if (recipe["recolour"] is { } recolour)
            art = art.With(recolour.IsText ? _palette.Swap(recolour) : Recolour.Read(recolour, _palette));
        if (recipe["clip"] is null && recipe["bites"] is null) return art;

        // Left, top, width and height in the art's own units: 10, 20, 30, 40 reaches to x = 40 and
        // y = 60.
        var clip = recipe["clip"]?.AsNumbers(4) is { } c ? SKRect.Create((float)c[0], (float)c[1], (float)c[2], (float)c[3]) : (SKRect?)null;
        // Each bite is the x and y of its middle and its radius.
        var bites = recipe["bites"]?.Items.Select(bite => Array.ConvertAll(bite.AsNumbers(3), number => (float)number)).ToArray();
        // The inside colour joins after the recipe's recolouring, so it shows as written, but a
        // variant's swap changes it too.
        return new CutArtwork(art, clip, bites ?? [], recipe["inside"] is { } inside ? _palette.Colour(inside) : null);
    }

    private IArtwork ChooseShapes(WorldNode recipe, IArtwork art, WorldNode shapes)
    {
        if (art is not SvgDrawing drawing) throw shapes.Error("only pictures of the set and drawings have shapes to choose from");
        if (_set.IsMissing && drawing.ShapeCount == 1) return art; // The one shape of a stand-in is there for any.
        var numbers = shapes.Items.Select(item => (int)item.AsNumber()).ToHashSet();
        if (numbers.FirstOrDefault(number => number < 0 || number >= drawing.ShapeCount, -1) is var wrong and >= 0)
            throw shapes.Error($"there is no shape {wrong}: this picture has the shapes 0 to {drawing.ShapeCount - 1}");
        // For the numbers 0 and 2 of four shapes, "keep" leaves 0 and 2, and "drop" leaves 1 and
        // 3.
        return drawing.KeepShapes(number => numbers.Contains(number) == recipe["keep"] is not null);
    }

    /// <param name="name">A path from the folder of its recipe.</param>
    private SvgDrawing Drawing(WorldNode name)
    {
        // The path starts at the folder of the recipe's file; GetFullPath then resolves any "..",
        // so that equal files get equal keys.
        var folder = Path.GetDirectoryName(Path.Combine(_world, name.File))!;
        var path = Path.GetFullPath(Path.Combine(folder, name.AsText()));
        if (_drawings.TryGetValue(path, out var drawing)) return drawing;
        if (!File.Exists(path))
        {
            var drawings = WorldFiles.Find(_world, "*.svg").Select(file => WorldFiles.Shown(folder, Path.Combine(_world, file)));
            throw name.Error($"there is no drawing \"{name.AsText()}\".{NearestName.Hint(name.AsText(), drawings)}");
        }
        try
        {
            return _drawings[path] = SvgDrawing.ParseWhole(File.ReadAllText(path));
        }
        catch (Exception e) when (e is XmlException or FormatException)
        {
            // The mistake is placed in the drawing, not in the recipe. Only an XmlException knows
            // its line; otherwise 0 is given.
            throw new WorldError(WorldFiles.Shown(_world, path), (e as XmlException)?.LineNumber ?? 0, e.Message);
        }
    }

    private static string CheckedPart(SvgDrawing drawing, WorldNode part)
    {
        if (drawing.Parts.Contains(part.AsText())) return part.AsText();
        throw part.Error($"the drawing has no part \"{part.AsText()}\".{NearestName.Hint(part.AsText(), drawing.Parts)}");
    }

    private static float ReadScale(WorldNode recipe)
    {
        var scale = (float)recipe.NumberOr("scale", 1);
        // A missing scale counts as 1 and passes, so the member surely exists when the error is
        // raised.
        return scale > 0 ? scale : throw recipe["scale"]!.Error("the scale must be above 0");
    }

    private static SKPoint ReadPivot(WorldNode? pivot)
    {
        // The middle serves when no pivot is given, also for parts, where a joint then takes its
        // place when drawn.
        if (pivot is null) return s_pivots["centre"];
        if (!pivot.IsText) return pivot.AsNumbers(2) is [var x, var y] ? new SKPoint((float)x, (float)y) : default;
        if (s_pivots.TryGetValue(pivot.AsText(), out var point)) return point;
        throw pivot.Error($"there is no pivot \"{pivot.AsText()}\".{NearestName.Hint(pivot.AsText(), s_pivots.Keys)}");
    }

    /// <summary>
    /// An empty array means not stretched, and no border is listed. Four zeros are a border all the
    /// same and are listed.
    /// </summary>
    private static float[] ReadBorder(WorldNode recipe)
        => recipe["border"] is { } border ? Array.ConvertAll(border.AsNumbers(4), number => (float)number) : [];
}
