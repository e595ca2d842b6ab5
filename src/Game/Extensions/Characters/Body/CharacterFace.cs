/*
 * Draws the current mood by swapping the sprites of brows, mouth and eyes, and runs the blinking
 * on delayed calls. Every mood change ends up in the ChangeEmotion that takes an Emotion, which
 * sets the pictures, hands the eyes to ChangeEyes and then lets Voice play a sound. Body state
 * reaches it through the controller's event, and ChangeEyes weighs that state against the mood,
 * with sleep going first. The index in currentEmotion is compared with CharacterEmotionType
 * values, so the emotions array has to keep the enum's order.
 */
using Framework.Core;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Shows a mood and gives it a voice, blinks now and then, and shuts its eyes in sleep. It also works without a body.</summary>
public sealed partial class CharacterFace : Behaviour
{
    public const float SET_TWEEN_DURATION = 0.2f;
    public const float BLINK_TIME_MIN = 0.1f;
    public const float BLINK_TIME_MAX = 0.3f;
    public const float BLINK_PAUSE_MIN = 2;
    public const float BLINK_PAUSE_MAX = 6;
    /// <summary>
    /// Delayed calls are booked and cancelled by method name; nameof keeps these in step when a
    /// method is renamed.
    /// </summary>
    public const string EYES_BLINK = nameof(EyesBlink);
    public const string EYES_CLOSE = nameof(EyesClose);
    public const string EYES_OPEN = nameof(EyesOpen);

    private const float RaisedBrows = 0.01f;

    public VisualData visualData = new();
    public SpriteRenderer? tears;

    /// <summary>Which of <see cref="emotions"/> shows.</summary>
    public int currentEmotion = -1;

    public CharacterState currentState;

    /// <summary>In the order of <see cref="CharacterEmotionType"/>.</summary>
    public Emotion[] emotions = [];

    public FrameworkEvent blink = new();

    private CharacterController? characterController;
    private ContextMenu? menu;

    public enum ChangeEyesType
    {
        Default = 0,
        Closed = 1,
        Laughing = 2,
    }

    public event Action? onBlink;

    public bool isSleeping => currentState == CharacterState.Sleeping;

    public bool isCrying => currentEmotion == (int)CharacterEmotionType.Cry;

    /// <summary>
    /// An index outside the array changes nothing.
    /// </summary>
    public void ChangeEmotion(int emotionIndex, bool silent)
    {
        if (emotions.ElementAtOrDefault(emotionIndex) is { } emotion) ChangeEmotion(emotion, silent);
    }

    /// <summary>
    /// Applies each entry of that type in turn, so with duplicates the last one's pictures stay.
    /// Without a match the face stays as it is.
    /// </summary>
    public void ChangeEmotion(CharacterEmotionType emotionType, bool silent)
    {
        foreach (var emotion in emotions)
        {
            if (emotion.type == emotionType) ChangeEmotion(emotion, silent);
        }
    }

    public void ChangeEmotion(Emotion emotion, bool silent)
    {
        // An emotion from outside the array still shows its pictures, but the index stays, so eyes
        // and tears go on following the earlier mood.
        if (Array.IndexOf(emotions, emotion) is >= 0 and var index) currentEmotion = index;
        if (visualData.eyebrows.OrNull() is { } brows)
        {
            // Set from the base height each time, so repeated moods don't add up: a base of 0.05
            // gives 0.06 for Wonder and 0.05 again for the next mood.
            brows.Transform.LocalPosition = new Vector3(0, visualData.eyebrowsPosition + (emotion.type == CharacterEmotionType.Wonder ? RaisedBrows : 0));
        }

        visualData.ChangeSprite(visualData.eyebrows, emotion.eyebrows);
        visualData.ChangeSprite(visualData.mouthInner, emotion.mouthInner);
        visualData.ChangeSprite(visualData.mouthOuter, emotion.mouthOuter);
        ChangeEyes();
        if (!silent && characterController != null) Voice(emotion.type, characterController!);
    }

    /// <summary>Eyes and tears as sleep and mood want them.</summary>
    public void ChangeEyes()
    {
        tears.SetShown(isCrying);
        // Pending calls go first, or an old one could open the eyes of a sleeper or start a second
        // chain of blinks.
        CancelCall(EYES_OPEN);
        CancelCall(EYES_BLINK);
        if (isSleeping) ChangeEyes(ChangeEyesType.Closed);
        else if (currentEmotion == (int)CharacterEmotionType.Laugh) ChangeEyes(ChangeEyesType.Laughing);
        else EyesBlink();
    }

    /// <summary>
    /// Only swaps the sprite. Blinks already booked keep running and will replace it.
    /// </summary>
    public void ChangeEyes(ChangeEyesType type)
    {
        if (type == ChangeEyesType.Default) visualData.eyes.Show(visualData.eyesOpen);
        else if (type == ChangeEyesType.Closed) visualData.eyes.Show(visualData.eyesClose);
        else if (type == ChangeEyesType.Laughing) visualData.eyes.Show(visualData.eyesLaugh);
    }

    /// <summary>
    /// Books its own next run, so one call keeps the face blinking until ChangeEyes cancels it.
    /// Both delays count from the closing: the eyes open after at most 0.3 seconds, well before the
    /// next blink at 2 or later.
    /// </summary>
    public void EyesBlink()
    {
        EyesClose();
        CallLater(EYES_OPEN, Dice.Shared.Float(BLINK_TIME_MIN, BLINK_TIME_MAX));
        CallLater(EYES_BLINK, Dice.Shared.Float(BLINK_PAUSE_MIN, BLINK_PAUSE_MAX));
        onBlink?.Invoke();
        blink?.Invoke();
    }

    public void EyesClose() => ChangeEyes(ChangeEyesType.Closed);

    public void EyesOpen() => ChangeEyes(ChangeEyesType.Default);

    public void EyesOpen(bool forced) => EyesOpen();

    protected override void WhenCreated()
    {
        if ((characterController = GetAbove<CharacterController>(includeInactive: true)) is not null)
        {
            characterController.onBodyStateChanged += CharacterStateChanged;
            menu = characterController.Transform.Find("Menu Emotions")?.Get<ContextMenu>();
        }

        if (!painted) PaintFirst();
        if (currentEmotion < 0) currentEmotion = (int)CharacterEmotionType.Normal;
        // Shows a mood kept from before as well, and thereby starts the blinking. It is silent
        // because nobody has changed mood.
        ChangeEmotion(currentEmotion, silent: true);

        var owner = characterController?.Name ?? Name;
        if (visualData.eyesClose == null) Log.Error($"Null sprite found for ClosedEyes on Character <b>{owner}</b>.", this);
        if (visualData.eyesLaugh == null) Log.Error($"Null sprite found for LaughingEyes on Character <b>{owner}</b>.", this);
    }

    protected override void WhenDestroyed()
    {
        if (characterController != null) characterController.onBodyStateChanged -= CharacterStateChanged;
    }

    private void CharacterStateChanged(CharacterBase character, CharacterState state)
    {
        // Must come first, since isSleeping reads it both for the menu and in ChangeEyes.
        currentState = state;
        if (menu != null)
        {
            if (isSleeping) menu.Close();
            menu.Enabled = !isSleeping;
        }

        ChangeEyes();
    }

    /// <summary>
    /// Picks the clip by the type's number, not by the place in emotions. Missing data or a missing
    /// clip only logs a warning.
    /// </summary>
    private void Voice(CharacterEmotionType type, CharacterController character)
    {
        var data = character.characterData.OrNull();
        if (data?.emotionsAudio.ElementAtOrDefault((int)type).OrNull() is { } voice) this.PlayHere(voice);
        else Log.Warning($"No audio assigned to emotion <b>{type}</b> for <b>{data?.Name}</b> on <b>{character.Name}</b>", character.GameObject);
    }

    /// <summary>The pictures of one mood.</summary>
    [Serializable]
    public class Emotion
    {
        public CharacterEmotionType type;
        public Sprite? eyebrows;
        public Sprite? mouthInner;
        public Sprite? mouthOuter;

        /// <summary>Not heard: voices come from the person's data.</summary>
        public AudioClip? audio;

        public Emotion()
        {
        }

        public Emotion(CharacterEmotionType type) => this.type = type;
    }
}

/// <summary>
/// The numbers serve as indices into emotions and the character data's emotionsAudio, so reordering
/// them means reordering both.
/// </summary>
public enum CharacterEmotionType
{
    Laugh = 0,
    Smile = 1,
    Normal = 2,
    Wonder = 3,
    Angry = 4,
    Cry = 5,
}
