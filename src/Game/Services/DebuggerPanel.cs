/*
 * Registers two containers of options with the stage: one shows build, save and room details and
 * can reset the rooms, the other switches the language. Their properties look up the managers at
 * each read, so they follow the current state and give a text instead of failing when a manager is
 * not found.
 */
using Framework.Core.Managers;
using LanguageLocalization.Core;

/// <summary>What the developers' panel of options shows. The containers are registered before the first scene, and need no object.</summary>
[NotSaved]
public class DebuggerPanel : Component
{
    public static void DevelopmentInitializer() => Stage.Current.Options.Register(new DevelopmentOptions());

    public static void LocalizataionInitializer() => Stage.Current.Options.Register(new LocalizationOptions());

    /// <summary>
    /// The static initializers do the work, so a component placed in a scene removes itself.
    /// </summary>
    protected override void WhenCreated() => Destroy(this);

    public class DevelopmentOptions
    {
        private const string NoRoom = "Current room: Can't find ManagerRunner";

        public string MainVersion => Device.Version;

        public string EngineVersion => Device.LayerVersion;

        public string DateOfBuild => $"{GameInformations.Instance?.BuildDate}";

        /// <summary>
        /// Shows True or False, or the text when no save manager is found.
        /// </summary>
        public string Enabled => ManagerRunner.FindManager<SaveManager>()?.saveEnabled.ToString() ?? "Save Enabled: Can't find ManagerRunner";

        /// <summary>As the reset button does it: files that were merely deleted would be saved again from the open room.</summary>
        public void Clear()
        {
            if (Rooms is not { } rooms)
            {
                Log.Warning("Save Clear: Can't delete save beacuse ManagerRunner can't be found.");
                return;
            }

            rooms.ResetAllRooms();
            rooms.GoToMainMenu();
        }

        /// <summary>
        /// Empty when there is a room manager but no current room.
        /// </summary>
        public string Name => Rooms is { } rooms ? rooms.CurrentRoom?.Name ?? "" : NoRoom;

        /// <summary>
        /// Shows what follows the last slash: "Rooms/Cellar" gives "Cellar". Without a slash
        /// LastIndexOf gives -1, the slice starts at 0 and the whole path is shown. A null or empty
        /// path gives the last text.
        /// </summary>
        public string ContainerRef => Rooms is not { } rooms ? NoRoom
            : rooms.CurrentRoom?.ContainerNoRef?.Path is { Length: > 0 } path ? path[(path.LastIndexOf('/') + 1)..]
            : "Room container ref is null";

        private static RoomManager? Rooms => ManagerRunner.FindManager<RoomManager>();
    }

    public class LocalizationOptions
    {
        public Language TargetLanguage
        {
            get => Localization.Instance.SelectedLanguage;
            set
            {
                // An unsupported language is ignored, and the selected one stays.
                if (Localization.Instance.IsSupported(value)) Localization.Instance.SelectLanguage(value);
            }
        }
    }
}
