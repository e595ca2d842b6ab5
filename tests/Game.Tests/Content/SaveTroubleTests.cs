/*
 * Makes saving fail twice and then succeed, and checks which part of the sign is shown each time.
 * GoAwayAndComeBack pauses and resumes the device, which brings on a save.
 */
using global::Content.Common;
using Framework.Core.Managers;

namespace Game.Tests.Content;

public sealed class SaveTroubleTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("roomfolk-test-").FullName;
    private readonly PlayedGame _game;

    public SaveTroubleTests() => _game = new PlayedGame(_folder, "closet");

    public void Dispose()
    {
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void The_sign_of_a_full_disk_makes_way_for_play_and_goes_when_saving_works_again()
    {
        Complaints.Expect("Saving has to wait");
        var sign = _game.Stage.Scenes.Get<SaveTroubleSign>()!;
        // A directory under this name keeps a file of the same name from being written, so saving
        // fails as it would on a full disk. Deleting it lets saving work again.
        var inTheWay = Path.Combine(ManagerRunner.FindManager<SaveManager>()!.GetSharingDirectory(), SaveManager.CommonSaveFileName + ".next");
        Directory.CreateDirectory(inTheWay);
        GoAwayAndComeBack();
        Assert.Equal((true, false), (sign.DiskRefuses!.IsActive, sign.Reminder!.IsActive));
        // Hidden graphics are included, so neither part of the sign can catch a touch meant for
        // the room.
        Assert.DoesNotContain(sign.GetAllBelow<Graphic>(includeInactive: true), static part => part.TakesHits);

        _game.Run(7);
        GoAwayAndComeBack();
        Assert.Equal((false, true), (sign.DiskRefuses.IsActive, sign.Reminder.IsActive));

        Directory.Delete(inTheWay);
        GoAwayAndComeBack();
        Assert.Equal((false, false), (sign.DiskRefuses.IsActive, sign.Reminder.IsActive));
    }

    private void GoAwayAndComeBack()
    {
        _game.Stage.Device.Pause();
        _game.Stage.Device.Resume();
    }
}
