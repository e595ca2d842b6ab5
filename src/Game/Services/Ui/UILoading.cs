/*
 * Switches its own object on and off and turns it by the length of each frame; Hide sets the angle
 * back to zero, so the next Show starts upright.
 */
namespace Services.CrossPromo.UI;

/// <summary>Turns while a picture is on its way.</summary>
public class UILoading : Behaviour
{
    private const float DegreesPerSecond = 100;

    public bool Active
    {
        get => GameObject.IsActive;
        set => GameObject.SetActive(value);
    }

    public void Show() => Active = true;

    public void Hide()
    {
        Active = false;
        Transform.LocalEulerAngles = Vector3.Zero;
    }

    protected override void WhenFrame() => Transform.LocalEulerAngles += new Vector3(0, 0, DegreesPerSecond * Time.Delta);
}
