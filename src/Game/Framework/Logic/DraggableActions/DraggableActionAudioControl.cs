/*
 * Runs an audio module on the target, and at the start executes or reverts it according to isOn.
 */
using Framework.ActionModules;

namespace Framework.DraggableActions;

public class DraggableActionAudioControl : DraggableActionEffect
{
    public ActionModuleAudioControl control = new();

    protected override ActionModule Module => control;

    public void SetAudioClip(AudioClip? clip) => control.SetAudioClip(Target, clip);

    protected override void WhenStarted() => RestoreState();
}
