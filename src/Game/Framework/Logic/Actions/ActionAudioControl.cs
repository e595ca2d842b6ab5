using Framework.ActionModules;

namespace Framework.Actions;

/// <summary>Plays a sound. When it has ended, the action is off again; a loop stays on until it is reverted.</summary>
public class ActionAudioControl : ActionBase
{
    public ActionModuleAudioControl control = new();

    public override void Execute()
    {
        if (!AcceptsCommand()) return;

        isOn = true;
        control.Execute(target, null);
        if (control.AudioController is not { } player) return;

        // Played again before its end, a sound still ends once.
        player.OnSoundEnd -= EndSound;
        player.OnSoundEnd += EndSound;
    }

    public override void Revert()
    {
        if (!AcceptsCommand()) return;

        isOn = false;
        control.Revert(target, null);
    }

    public void SetAudioClip(AudioClip? clip) => control.SetAudioClip(target, clip);

    public void SetVolume(float volume, float duration) => control.SetVolume(target, volume, duration);

    protected override void WhenPrepared()
    {
        base.WhenPrepared();
        control.debugGO = GameObject;
    }

    protected override void WhenStarted() => RestoreState();

    private void EndSound(object sender)
    {
        if (control.AudioController is { } player) player.OnSoundEnd -= EndSound;
        control.ExecuteEnd();

        // A loop tells an end after its first round as well, and goes on.
        if (!control.loop) isOn = false;
    }
}
