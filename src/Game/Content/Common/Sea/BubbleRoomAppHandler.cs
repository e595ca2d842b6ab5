using Framework.Core;
using Framework.Core.App;
using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>
/// A book for each game of the family. That of the running game leads to its entrance, that of an installed sister opens
/// her, and any other leads to the store, by way of the gate.
/// </summary>
public sealed class BubbleRoomAppHandler : Behaviour
{
    public const string orlanneBundleId = "glimmerdel.orlanne";
    public const string tobinRueBundleId = "glimmerdel.tobinrue";
    public const string alveraBundleId = "soontobeadded1";
    public const string tallibethBundleId = "soontobeadded2";

    /// <summary>The object with the <see cref="RoomNavigator"/> that is sent to the entrance.</summary>
    public CrossSceneReference roomNavigatorReference = new();

    public ButtonInfo[] infos = [];

    /// <summary>Where the view starts in the entrance of a game, from 0 (left) to 1.</summary>
    public static float GetCameraPosition(string? gameName) => gameName switch
    {
        orlanneBundleId or alveraBundleId or tallibethBundleId => 0,
        tobinRueBundleId => 0.7f,
        _ => 0.5f,
    };

    protected override void WhenStarted()
    {
        foreach (var book in infos) book.clickable?.onPointerTap += Clickable_onPointerTap;
    }

    protected override void WhenDestroyed()
    {
        foreach (var book in infos) book.clickable?.onPointerTap -= Clickable_onPointerTap;
    }

    /// <summary>The change of rooms or the pause that follows saves the room, with all at rest.</summary>
    private void Clickable_onPointerTap(UpInputData inputData)
    {
        foreach (var book in infos)
        {
            Log.Info($"## Checking {inputData.target}");
            if (!ReferenceEquals(inputData.target, book.clickable) || book.controller is not { } game) continue;

            var running = Stage.Current.Device.PackageId;
            Log.Info($"## IsAppInstalled {game.BundleId}");
            Log.Info($"## {running} == {game.BundleId}");
            if (running == game.BundleId)
            {
                GoToEntrance(running);
                return;
            }

            if (game.IsAppInstalled)
            {
                Log.Info($"## Open {game.BundleId}");
                game.OpenApp();
                return;
            }

            Log.Info($"{game.BundleId} is not installed.");
            game.AppManager.ShowParentalControl(GameObject, game.BundleId);
        }
    }

    private void GoToEntrance(string game)
    {
        if (ManagerRunner.FindManager<RoomManager>()?.FindRoom(Room.RoomTypes.Entrance) is not { } entrance)
        {
            Log.Warning("## Entrance type room was not found.", this);
            return;
        }

        if (roomNavigatorReference.Target?.Get<RoomNavigator>() is not { } navigator)
        {
            Log.Warning("## Room Navigator reference is null, please disable the Clickable object or add a reference to Room Navigator.", this);
            return;
        }

        (navigator.goToRoom, navigator.startLocation) = (entrance, GetCameraPosition(game));
        navigator.GoToRoom();
    }

    [Serializable]
    public class ButtonInfo
    {
        public Clickable? clickable;

        /// <summary>Tells which game the book stands for.</summary>
        public AppStatusController? controller;
    }
}
