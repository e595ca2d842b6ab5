namespace Content.Common;

/// <summary>Lets a screen control be heard as soon as a finger is on it, whoever listens to it.</summary>
[SavedLast, Needs(typeof(AudioSource))]
public class PressSound : Behaviour, IPointerPress
{
    public AudioClip? Sound;

    void IPointerPress.WhenPointerDown(in PointerEvent pointer) => this.Say(Sound);

    void IPointerPress.WhenPointerUp(in PointerEvent pointer)
    {
    }
}
