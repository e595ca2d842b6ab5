using Framework.Core.Sockets;
using Framework.Extensions;

namespace Content.Common;

/// <summary>Opens a panel of faces for whoever sits down in the socket beside it.</summary>
[SavedLast, Needs(typeof(Socket))]
public class MoodStool : Behaviour
{
    public EmotionsUI? Panel;

    private CharacterFace? Sitter => Get<Socket>().FirstHeld()?.GetBelow<CharacterFace>();

    /// <summary>Also keeps an open panel a while longer.</summary>
    public void OpenPanel()
    {
        if (Sitter is not { } face || Panel.OrNull() is not { } panel) return;

        panel.Get<KeptInView>()?.FindRoom();
        panel.OpenWindow(face);
    }

    public void SetMood(CharacterEmotionType mood)
    {
        Sitter?.ChangeEmotion(mood, silent: false);
        OpenPanel();
    }

    protected override void WhenCreated() =>
        Get<Socket>().Listen((_, _) => OpenPanel(), (_, _) => Panel.OrNull()?.CloseWindow(instant: false));
}
