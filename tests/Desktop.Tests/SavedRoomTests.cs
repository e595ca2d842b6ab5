using System.Collections;
using System.Reflection;
using Content.Common;
using FastSerializer;
using Framework;
using Framework.Core.Managers;
using SkiaSharp;

namespace Desktop.Tests;

/// <summary>Every room of the game goes into a file and comes back from it.</summary>
public sealed class SavedRoomTests : IDisposable
{
    // So large that no picture is shown reduced: what comes from an atlas has no smaller versions.
    private const int Width = 1920;
    private const int Height = 1080;

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-room").FullName;

    public void Dispose()
    {
        SpriteProvider.ClearCache();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>Each room, for the same game and for another one of the family, which lacks the room's assets.</summary>
    public static TheoryData<string, bool> Rooms =>
        [.. from walls in Directory.EnumerateFiles(Path.Combine(WorldFolder.Find(), "scenes"), "*-walls.json")
            let room = Path.GetFileNameWithoutExtension(walls).Replace("-walls", "")
            where File.Exists(walls.Replace("-walls.json", ".json")) // a small game saves nothing
            from knowsRoom in new[] { true, false }
            orderby room
            select (room, knowsRoom)];

    [Theory]
    [MemberData(nameof(Rooms))]
    public void ARoomComesBackTheSame(string room, bool knowsRoom)
    {
        byte[] file;
        List<string> things;
        SKBitmap picture;
        using (Stage stage = Start())
        {
            stage.WaitsForLoads = true;
            SceneLoad load = stage.Scenes.LoadLater(room);
            stage.RunFrame(0);
            RuntimeAssetDatabase database = OpenDatabase(room);
            GameObject[] roots = [.. load.Scene!.Roots.Select(root => root.GameObject).Where(root => root.HideFlags != Object.DoNotSave)];
            RuntimePrefab.SerializeGameObjects(out SerializationWriter writer, database, roots);
            database.UnlockDatabaseFile();
            file = writer.GetBuffer().AsSpan(0, writer.Length).ToArray();
            things = [.. roots.SelectMany(Describe)];
            picture = Draw();
        }

        using (Start())
        {
            Assert.InRange(Pictures.Difference(picture, Draw()), 0.005, 1);
            RuntimeAssetDatabase database = OpenDatabase(knowsRoom ? room : null);
            var atlass = new AtlassBuilder(2048, 2048);
            SpriteProvider.UniqueInstance.AtlassBuilder = atlass;
            var reader = new SerializationReader(file, file.Length);
            // Things are looked at before they wake up and go on with their lives.
            using (Stage.Current.Loads.Open())
            {
                GameObject?[] roots = RuntimePrefab.DeserializeGameObjects(reader, database, out _, null);
                if (knowsRoom) Assert.Equal(things, roots.SelectMany(root => Describe(root!)));
            }

            atlass.Complete();
            Assert.False(reader.HasSkipped);
            Assert.InRange(Pictures.Difference(picture, Draw()), 0, 0.001);
            database.UnlockDatabaseFile();
        }
    }

    private static Stage Start()
    {
        var stage = new Stage();
        stage.Screen.Resize(Width, Height);
        GameSetup.Apply();
        SerializationMappings.Initialize();
        stage.Resources.Open(WorldFolder.Find());
        var camera = new GameObject("Camera").Add<Camera>();
        camera.OrthographicSize = 3.84f;
        camera.Transform.Position = new Vector3(0, 3.84f, -10);

        // Things look for the managers when they wake up. These open no room themselves.
        using (stage.Loads.Open())
        {
            new GameObject("Managers").Add<ManagerRunner>().instanceManagers =
                [DataAsset.Create<RoomManager>(), DataAsset.Create<SaveManager>(), DataAsset.Create<InputManager>(), stage.Resources.Get<SoundManager>("sounds")!];
        }

        ManagerRunner.FindManager<RoomManager>()!.LoadingScreen = new GameObject("Curtain");
        return stage;
    }

    /// <summary>A line for the thing and one for everything that can be set on it, then the things below.</summary>
    private static IEnumerable<string> Describe(GameObject thing)
    {
        if (thing.HideFlags == Object.DoNotSave) yield break;

        yield return $"{thing.Name} {thing.Label} {thing.Layer} {thing.IsActive} {thing.IsStatic}";

        foreach (Component component in thing.Components)
        {
            foreach (Member member in TypeMembers.Of(component.GetType()).All)
            {
                if (IsSaved(component.GetType(), member)) yield return $"{thing.Name}: {component.GetType().Name}.{member.Name} = {Show(member.Get(component))}";
            }
        }

        for (int i = 0; i < thing.Transform.ChildCount; i++)
        {
            foreach (string line in Describe(thing.Transform.GetChild(i).GameObject)) yield return line;
        }
    }

    private static bool IsSaved(Type type, Member member)
    {
        for (Type? at = type; at is not null; at = at.BaseType)
        {
            const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            if (at.GetField(member.Name, own)?.IsDefined(typeof(DesignerSetAttribute)) == true) return false;
        }

        return !member.StartsAnew;
    }

    private static string Show(object? value) => value switch
    {
        null => "none",
        Object thing => thing == null || ((thing as Component)?.GameObject ?? thing).HideFlags == Object.DoNotSave ? "none" : $"{thing.Name} ({thing.GetType().Name})",
        string text => text,
        IEnumerable all => $"[{string.Join(", ", all.Cast<object?>().Select(Show))}]",
        _ => value.ToString()!,
    };

    private static SKBitmap Draw()
    {
        // Steam never looks the same twice.
        foreach (ParticleSystem particles in Stage.Current.Scenes.GetAll<ParticleSystem>(includeInactive: true)) particles.Clear();

        // Windows into ovens and boxes show nothing before their first frame.
        foreach (PeekScreen window in Stage.Current.Scenes.GetAll<PeekScreen>()) window.GameObject.SetActive(false);

        // Looking glasses show nothing until they have woken up.
        foreach (Mirror mirror in Stage.Current.Scenes.GetAll<Mirror>(includeInactive: true)) mirror.Enabled = false;

        var picture = new SKBitmap(Width, Height);
        using var canvas = new SKCanvas(picture);
        StageRenderer.Draw(canvas, Width, Height);
        return picture;
    }

    private RuntimeAssetDatabase OpenDatabase(string? room)
    {
        var database = new RuntimeAssetDatabase();
        database.LockDatabaseFile(Path.Combine(_folder, "IdentifierManager.bin"));
        if (room is not null) database.LoadContainerDatas(Stage.Current.Resources.Get<ResourcesContainer>("containers/" + room)!);
        return database;
    }
}
