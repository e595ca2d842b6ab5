using System.Collections;
using FastSerializer;
using Framework;
using SkiaSharp;

namespace Desktop.Tests;

/// <summary>The first room of the game goes into a file and comes back from it.</summary>
public sealed class SavedRoomTests : IDisposable
{
    private const int Width = 640;
    private const int Height = 360;

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-room").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory]
    [InlineData("the same game")]
    [InlineData("another game of the family, which lacks the room's assets")]
    public void TheFirstRoomComesBackTheSame(string where)
    {
        byte[] file;
        List<string> things;
        SKBitmap picture;
        using (Stage stage = Start())
        {
            stage.WaitsForLoads = true;
            stage.Scenes.StartGame();
            stage.RunFrame(0);
            RuntimeAssetDatabase database = OpenDatabase(knowsRoom: true);
            RuntimePrefab.SerializeGameObjects(out SerializationWriter writer, database, [.. Roots()]);
            database.UnlockDatabaseFile();
            file = writer.GetBuffer().AsSpan(0, writer.Length).ToArray();
            things = [.. Roots().SelectMany(Describe)];
            picture = Draw();
            Assert.InRange(Difference(picture, new SKBitmap(Width, Height)), 0.9, 1);
        }

        using (Start())
        {
            bool isSameGame = where == "the same game";
            RuntimeAssetDatabase database = OpenDatabase(isSameGame);
            var atlass = new AtlassBuilder(2048, 2048);
            SpriteProvider.UniqueInstance.AtlassBuilder = atlass;
            var reader = new SerializationReader(file, file.Length);
            RuntimePrefab.DeserializeGameObjects(reader, database, out _, null);
            atlass.Complete();

            Assert.False(reader.HasSkipped);
            if (isSameGame) Assert.Equal(things, Roots().SelectMany(Describe));
            Assert.InRange(Difference(picture, Draw()), 0, 0.001);
            database.UnlockDatabaseFile();
            SpriteProvider.ClearCache();
        }
    }

    private static Stage Start()
    {
        var stage = new Stage();
        stage.Screen.Resize(Width, Height);
        GameSetup.Apply();
        SerializationMappings.Initialize();
        stage.Resources.Open(WorldFolder.Find());
        return stage;
    }

    private static IEnumerable<GameObject> Roots() => Stage.Current.Scenes.All.SelectMany(scene => scene.Roots).Select(root => root.GameObject);

    /// <summary>A line for the thing and one for everything that can be set on it, then the things below.</summary>
    private static IEnumerable<string> Describe(GameObject thing)
    {
        yield return $"{thing.Name} {thing.Label} {thing.Layer} {thing.IsActive} {thing.IsStatic}";

        foreach (Component component in thing.Components)
        {
            foreach (Member member in TypeMembers.Of(component.GetType()).All)
            {
                if (!member.StartsAnew) yield return $"{thing.Name}: {component.GetType().Name}.{member.Name} = {Show(member.Get(component))}";
            }
        }

        for (int i = 0; i < thing.Transform.ChildCount; i++)
        {
            foreach (string line in Describe(thing.Transform.GetChild(i).GameObject)) yield return line;
        }
    }

    private static string Show(object? value) => value switch
    {
        null => "none",
        Object thing => thing == null ? "none" : $"{thing.Name} ({thing.GetType().Name})",
        string text => text,
        IEnumerable all => $"[{string.Join(", ", all.Cast<object?>().Select(Show))}]",
        _ => value.ToString()!,
    };

    private static SKBitmap Draw()
    {
        // Steam never looks the same twice.
        foreach (ParticleSystem particles in Roots().SelectMany(root => root.GetAllBelow<ParticleSystem>(includeInactive: true))) particles.Clear();

        var picture = new SKBitmap(Width, Height);
        using var canvas = new SKCanvas(picture);
        StageRenderer.Draw(canvas, Width, Height);
        return picture;
    }

    /// <summary>The part of all pixels that look different.</summary>
    private static double Difference(SKBitmap a, SKBitmap b)
    {
        ReadOnlySpan<byte> left = a.GetPixelSpan();
        ReadOnlySpan<byte> right = b.GetPixelSpan();
        int different = 0;
        for (int i = 0; i < left.Length; i += 4)
        {
            bool isClose = true;
            for (int channel = i; channel < i + 4; channel++) isClose &= Math.Abs(left[channel] - right[channel]) <= 16;
            if (!isClose) different++;
        }

        return different / (double)(Width * Height);
    }

    private RuntimeAssetDatabase OpenDatabase(bool knowsRoom)
    {
        var database = new RuntimeAssetDatabase();
        database.LockDatabaseFile(Path.Combine(_folder, "IdentifierManager.bin"));
        if (knowsRoom) database.LoadContainerDatas(Stage.Current.Resources.Get<ResourcesContainer>("containers/kitchen")!);
        return database;
    }
}
