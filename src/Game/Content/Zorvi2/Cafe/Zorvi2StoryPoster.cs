using Framework.Core.Sockets;
using Framework.Extensions;

/// <summary>Shows the poster of the story that is worn by whoever sits on the stage's front chair.</summary>
public sealed class Zorvi2StoryPoster : Behaviour
{
    public Socket? chairSocket;

    /// <summary>Marks an outfit as a story. Its number is that of its poster.</summary>
    public KeyTag? bookKeyTag;

    public Transform? postersParent;

    private Socket? accesories;

    public void SubscribeToEvents() => chairSocket.Listen(ChairSocket_onReceivedHandlerBase, ChairSocket_onRemovedHandlerBase);

    public void UnSubscribeFromEvents() => chairSocket.StopListening(ChairSocket_onReceivedHandlerBase, ChairSocket_onRemovedHandlerBase);

    /// <summary>Turns to a chair, on which somebody may be sitting already.</summary>
    internal void Watch(Socket? chair)
    {
        UnSubscribeFromEvents();
        chairSocket = chair;
        SubscribeToEvents();
        Follow(chair.FirstHeld());
    }

    protected override void WhenStarted() => Watch(chairSocket);

    protected override void WhenDestroyed() => accesories.StopListening(Dressed, Undressed);

    private void ChairSocket_onReceivedHandlerBase(Socket chair, SocketHandlerBase? sitter) => Follow(sitter);

    private void ChairSocket_onRemovedHandlerBase(Socket chair, SocketHandlerBase? sitter) => Follow(null);

    private void Follow(SocketHandlerBase? sitter)
    {
        ClearPoster();
        accesories.StopListening(Dressed, Undressed);
        accesories = sitter.OrNull()?.GetBelow<CharacterController>()?.socketData.outfit.OrNull();
        accesories.Listen(Dressed, Undressed);
        SelectPoster(accesories?.GameObject.GetBelow<DataHolderKeyTag>(IsStory));
    }

    private void Dressed(Socket outfit, SocketHandlerBase? garment)
    {
        if (garment.OrNull()?.GetBelow<DataHolderInt>() is not { } story) return;

        ClearPoster();
        SelectPoster(story);
    }

    /// <summary>If it was a garment that was only held there, the story that is worn goes on.</summary>
    private void Undressed(Socket outfit, SocketHandlerBase? garment)
    {
        ClearPoster();
        SelectPoster(outfit.elements.Select(worn => worn.OrNull()?.GameObject.GetBelow<DataHolderKeyTag>(IsStory)).FirstOrDefault(static story => story is not null));
    }

    private bool IsStory(DataHolderKeyTag holder) => holder.GetValue(0) == bookKeyTag;

    private void SelectPoster(Component? book)
    {
        if (book?.GetBelow<DataHolderInt>() is { } number) postersParent.OrNull()?.Children.ElementAtOrDefault(number.GetValue())?.GameObject.SetActive(true);
    }

    private void ClearPoster()
    {
        foreach (var poster in postersParent.OrNull()?.Children ?? []) poster.GameObject.SetActive(false);
    }
}
