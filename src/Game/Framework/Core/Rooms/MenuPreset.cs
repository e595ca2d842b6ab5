/// <summary>Which menu a room shows.</summary>
public enum MenuPreset
{
    GamePlay = 0,
    ResetOnly = 1,
    OptionsOnly = 2,
    Disabled = 3,
}
