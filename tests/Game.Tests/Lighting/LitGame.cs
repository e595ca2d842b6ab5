using Framework.Core.FlatLight;
using Framework.Core.Managers;
using Game.Tests.Rooms;

namespace Game.Tests.Lighting;

/// <summary>A small game whose four lights are easy to tell apart at night.</summary>
internal sealed class LitGame : IDisposable
{
    public static readonly Color Inside = new(0.5f, 0.5f, 0.5f);
    public static readonly Color Outside = new(0.2f, 0.2f, 0.6f);
    public static readonly Color InShed = new(0.3f, 0.1f, 0.1f);
    public static readonly Color InWindow = new(0.1f, 0.3f, 0.1f);

    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-light-").FullName;

    /// <param name="hall">Objects for the first room, as world files have them.</param>
    /// <param name="change">Of the manager's asset, before the game starts.</param>
    public LitGame(string hall = "", Action<EnvironmentManager>? change = null)
    {
        Game = new SmallGame(_folder, furniture: room => room == "hall" ? hall : "", more: () =>
        {
            var light = DataAsset.Create<FlatLightManagerData>();
            (light.inside, light.outside) = (Gradient.Between(Color.White, Inside), Gradient.Between(Color.White, Outside));
            (light.overrideInside, light.overrideOutside) = (Gradient.Between(Color.White, InShed), Gradient.Between(Color.White, InWindow));
            var sky = DataAsset.Create<EnvironmentManager>();
            (sky.data, sky.flatLightManager!.data) = (DataAsset.Create<EnvironmentManagerData>(), light);
            change?.Invoke(sky);
            return [sky, DataAsset.Create<SoundManager>()];
        });
        Game.GoTo(Game.Hall);
    }

    public SmallGame Game { get; }

    public EnvironmentManager Sky => ManagerRunner.FindManager<EnvironmentManager>()!;

    public FlatLightManager Lighting => Sky.flatLightManager!;

    public static void Same(Color expected, Color actual) => Assert.Equal(expected.ToString(), actual.ToString());

    public T Find<T>(string name) where T : Component =>
        Game.Rooms.CurrentRoom!.SaveScene!.GetAll<T>(includeInactive: true).First(component => component.Name == name);

    /// <summary>The colour of a sprite in all the light that falls on it.</summary>
    public Color Shown(string name) => Find<SpriteRenderer>(name) is var picture ? picture.Color * picture.Light : default;

    public LitGame AtNight()
    {
        Sky.SetDayTime(false);
        Game.Run(31);
        return this;
    }

    /// <summary>Has the first room saved and read again.</summary>
    public void ComeBack()
    {
        Game.GoTo(Game.Attic);
        Game.GoTo(Game.Hall);
    }

    public void Dispose()
    {
        Game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }
}
