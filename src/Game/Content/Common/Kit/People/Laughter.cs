using Framework.Core;
using Framework.Extensions;

namespace Content.Common;

/// <summary>Has the face beside it laugh for a moment, and then be in its old mood again.</summary>
[SavedLast, Needs(typeof(CharacterFace))]
public class Laughter : Behaviour, IPutToRest
{
    private const float Seconds = 1.1f;
    private const int Laughing = (int)CharacterEmotionType.Laugh;

    private int? _mood;

    private CharacterFace Face => Get<CharacterFace>()!;

    public void Laugh()
    {
        if (Face.currentEmotion != Laughing) _mood = Face.currentEmotion;
        Face.ChangeEmotion(Laughing, silent: true);
        CancelCall(nameof(PutToRest));
        CallLater(nameof(PutToRest), Seconds);
    }

    /// <summary>A mood that was chosen meanwhile stays.</summary>
    public void PutToRest()
    {
        if (_mood is { } mood && Face.currentEmotion == Laughing) Face.ChangeEmotion(mood, silent: true);
        _mood = null;
    }
}
