namespace Framework.Core.Managers;

/// <summary>The game's tables of sounds.</summary>
[NotSaved]
public class SoundManagerData : DataAsset
{
    /// <summary>Played once, when the main menu first shows.</summary>
    public AudioClip? gameStartSound;

    /// <summary>The music of the main menu.</summary>
    public AudioClip? gameMainMusic;

    public SoundManager.DropData[] dropSounds = [];
    public SoundManager.ConsumeData[] consumingSounds = [];
    public AudioClip? dailyGiftPopup;
    public AudioClip? dailyGiftReveal;
    public AudioClip? dailyGiftCollect;
}

/// <summary>What a thing sounds like when it lands.</summary>
public enum DefaultDropSounds
{
    Default = 0,
    Glass = 10,
    Heavy = 15,
    Wood = 20,
    Clothes = 25,
    Paper = 30,
    Food = 35,
    Plastic = 40,
    Metal = 45,
    LightMetal = 50,
    Ball = 55,

    /// <summary>The thing has a sound of its own.</summary>
    Custom = 99,
    None = 100,
}

/// <summary>What a thing sounds like when somebody eats or drinks it.</summary>
public enum DefaultConsumeSounds
{
    Default = 0,
    Bite = 10,
    Drink = 15,
    Custom = 99,
    None = 100,
}
