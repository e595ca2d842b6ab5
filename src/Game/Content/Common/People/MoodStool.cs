using Framework.Core.Sockets;
using Framework.Extensions;

namespace Content.Common;

/// <summary>Opens a panel of faces for whoever sits down in the socket beside it.</summary>
[SavedLast, Needs(typeof(Socket))]
public class MoodStool : Behaviour
{
    public EmotionsUI? Panel;

    private CharacterFace? Sitter => Get<Socket>()!.elements.FirstOrDefault().OrNull()?.GetBelow<CharacterFace>();

    /// <summary>Also keeps an open panel a while longer.</summary>
    public void OpenPanel()
    {
        if (Sitter is { } face) Panel.OrNull()?.OpenWindow(face);
    }

    public void SetMood(CharacterEmotionType mood)
    {
        Sitter?.ChangeEmotion(mood, silent: false);
        OpenPanel();
    }

    protected override void WhenCreated()
    {
        var seat = Get<Socket>()!;
        seat.onReceivedHandlerBase += (_, _) => OpenPanel();
        seat.onRemovedHandlerBase += (_, _) => Panel.OrNull()?.CloseWindow(instant: false);
    }
}
