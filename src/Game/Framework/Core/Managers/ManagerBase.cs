namespace Framework.Core.Managers;

/// <summary>
/// A part of the running game that looks after one matter: input, rooms, sound. The runner of the scene drives all of
/// them in the order of <see cref="Order"/>. Overrides call the base, or keep the runner themselves.
/// </summary>
[NotSaved]
public abstract class ManagerBase : DataAsset
{
    [NotSaved]
    protected ManagerRunner? managerRunner;

    /// <summary>Smaller goes first.</summary>
    public abstract int Order { get; }

    public virtual void HandleAwake(ManagerRunner runner) => managerRunner = runner;

    public virtual void HandleStart(ManagerRunner runner) => managerRunner = runner;

    public virtual void HandleUpdate(ManagerRunner runner) => managerRunner = runner;

    public virtual void HandleLateUpdate(ManagerRunner runner) => managerRunner = runner;

    public ManagerRunner? GetManagerRunner() => managerRunner;
}

/// <summary>The places of the framework's managers.</summary>
public static class ManagerOrder
{
    public const int APP_MANAGER = -40;
    public const int INPUT_MANAGER = -30;
    public const int SLIDE_MANAGER = -20;
    public const int MENU_MANAGER = -10;
    public const int SAVE_MANAGER = 0;
    public const int ROOM_MANAGER = 10;
    public const int SOUND_MANAGER = 20;
    public const int QUALITY_MANAGER = 30;
    public const int DAILYGIFT_MANAGER = 50;
    public const int ENVIRONMENT_MANAGER = 60;
    public const int SKINS_MANAGER = 70;
}

/// <summary>Tells tools whether a manager's asset is shared as it is or copied for each runner.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ManagerAttribute(bool isUnique) : Attribute
{
    public bool IsUnique { get; set; } = isUnique;
}
