using System.Collections;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.UI;

/// <summary>The cards, and people on their way out of the drawer and into it.</summary>
public sealed partial class MenuCharacter : IPutToRest
{
    private const int AllCategories = -1;
    private const float FarLeft = -1000;

    /// <summary>Who is put away waits no lower than this, where a floor is.</summary>
    private const float RestingHeight = 1;

    private readonly List<MenuCharacterElement> elements = [];
    private readonly List<Tween> _flights = [];

    /// <summary>Whom a finger has lifted off their cards and still holds.</summary>
    private readonly Dictionary<Draggable, Whereabouts> _lifted = [];

    /// <summary>Those of this room whom such a finger has let go over the drawer, until it is done with them; and at which place of the room.</summary>
    private readonly List<(CharacterController Who, Whereabouts Before, float X)> _returning = [];
    private Routine? _reveal;

    /// <summary>A mark has been written to the card's character.</summary>
    public event Action<MenuCharacterElement>? onFavouriteSet;

    /// <summary>Somebody has been put away.</summary>
    public event Action<CharacterController>? OnCharacterAdded;

    /// <summary>A finger has taken hold of somebody while it is open.</summary>
    public event Action<CharacterController>? OnCharacterRemoved;

    /// <summary>Puts somebody away into the open drawer, before all others.</summary>
    public void AddCharacter(Draggable draggable) => PutAway(draggable, FarLeft);

    public void CreateCharacterElements(List<CharacterController> characters)
    {
        DestroyElements();
        foreach (var character in characters) InstantiateElementFromCharacter(character);
    }

    public MenuCharacterElement InstantiateElementFromCharacter(CharacterController character)
    {
        var card = Copy(elementSample!, elementsParent);
        card.Init(character, GetIndexFromCharacter(character), favOnSprite, favOffSprite);
        card.GameObject.Name = "Element: " + character.Name;
        card.OnFavouriteSet += FavouriteSet;
        card.OnElementRemoved += ElementRemoved;
        elements.Add(card);
        return card;
    }

    /// <summary>Whoever is still on the way from a card to a finger has arrived.</summary>
    void IPutToRest.PutToRest()
    {
        foreach (var flight in _flights) flight.Kill(complete: true);
        _flights.Clear();
    }

    void IPutToRest.LetGoOf(GameObject leaving)
    {
        if (leaving.Get<CharacterController>() is null) return;

        ((IPutToRest)this).PutToRest();
        foreach (var card in elements)
        {
            if (card != null && card.character.OrNull()?.GameObject == leaving) card.EndPose();
        }
    }

    private static bool IsFavourite(CharacterController character) => character.Get<Shareable>()?.Favorite == 1;

    private void BuildView()
    {
        (elementsParent as RectTransform)?.AnchoredPosition = Vector2.Zero;
        CreateCharacterElements(_loadedCharacters.FindAll(character => character != null && IsListed(character)));
        _reveal = StartRoutine(Reveal([.. elements]));
    }

    private bool IsListed(CharacterController character) => currentCategory >= keys.Length
        ? IsFavourite(character)
        : currentCategory == AllCategories || character.Get<Shareable>()?.CharacterCategory == currentCategory;

    private IEnumerator Reveal(MenuCharacterElement[] cards)
    {
        foreach (var card in cards)
        {
            if (card.IsLeaving || card.character == null || IsOnScreen(card.character!)) continue;

            Show(card, card.Transform.SiblingIndex);
            yield return Wait.Seconds(elementShowDelay);
        }
    }

    private void Show(MenuCharacterElement card, int place)
    {
        card.Show(CanvasScale, place);
        card.SetFavorite(IsFavourite(card.character!), -1, dispatchEvent: false);
    }

    private bool IsOnScreen(CharacterController character)
    {
        if (!character.GameObject.IsActiveInHierarchy) return false;

        var (body, view) = (GameObjectCapture.CalculateSpritesView(character.GameObject), _mainCamera!.WorldRect);
        return body.Max.x > view.x && body.x < view.Max.x;
    }

    /// <summary>An empty drawer says so, and on the page of favourites also what is missing.</summary>
    private void ShowNobody(bool shown)
    {
        if (nobody.OrNull() is not { } sign || sign.GameObject.IsActive == shown) return;

        sign.GameObject.SetActive(shown);
        if (shown) sign.GetChild(0).GameObject.SetActive(currentCategory >= keys.Length);
    }

    private void HideElements()
    {
        _reveal?.Stop();
        foreach (var card in elements) card.OrNull()?.Hide(animate: false, fade: true);
    }

    private void DestroyElements()
    {
        _reveal?.Stop();
        // Also when it has ended, it holds the cards and so the people on them.
        _reveal = null;
        foreach (var card in elements.ToArray()) Discard(card);
    }

    private void DiscardCardsOf(CharacterController character) => elements.FindAll(card => ReferenceEquals(card.character, character)).ForEach(Discard);

    private void Discard(MenuCharacterElement card)
    {
        Forget(card);
        if (card == null) return;

        card.GameObject.SetActive(false);
        Destroy(card.GameObject);
    }

    private void Forget(MenuCharacterElement card)
    {
        elements.Remove(card);
        card.OnFavouriteSet -= FavouriteSet;
        card.OnElementRemoved -= ElementRemoved;
    }

    private void Dropped(ZoneEventData zoneEventData, DraggableEventData draggableEventData) =>
        PutAway(draggableEventData.draggable, draggableEventData.worldPointerPosition.x);

    private void PutAway(Draggable draggable, float x)
    {
        // Who is not listed would never come out again.
        if (!isOpen || draggable.Get<CharacterController>() is not { showInMenu: true } character || RoomScene is not { } scene) return;

        var handler = character.Get<DraggableSocketHandler>();
        if (handler?.DiscardFromCurrentSocket(drop: false) == false) return;

        DiscardCardsOf(character);
        var isElsewhere = _lifted.Remove(draggable, out var before) && before.IsElsewhere(characterHolder);
        if (isElsewhere) character.SetParent(characterHolder);
        Rest.PrepareToLeave(character.GameObject);
        draggable.ComeToRest();
        Ring?.ResetAutoClose();
        if (isElsewhere)
        {
            AddCard(character, x);
            return;
        }

        character.SetNullParent();
        character.GameObject.MoveToScene(scene);
        character.GameObject.SetActive(false);
        character.SetYPosition(MathF.Max(character.Transform.Position.y, RestingHeight));
        handler?.Enabled = false;
        if (!_loadedCharacters.Contains(character)) _loadedCharacters.Add(character);
        if (before is null) AddCard(character, x);
        else _returning.Add((character, before, x));
        OnCharacterAdded?.Invoke(character);
    }

    /// <summary>Whoever was only lifted, and let go again, is where they were.</summary>
    private void ReturnPeople()
    {
        foreach (var (who, before, x) in _returning)
        {
            before.Return();
            if (!IsOnScreen(who)) AddCard(who, x);
        }

        _returning.Clear();
    }

    private void AddCard(CharacterController character, float x)
    {
        var place = FindPlace(x);
        Show(InstantiateElementFromCharacter(character), place);
    }

    private void EndLift(UpInputData inputData)
    {
        var draggable = (Draggable)inputData.target;
        draggable.onPointerUp -= EndLift;
        _lifted.Remove(draggable);
    }

    /// <summary>Behind the last card that lies left of a point of the room.</summary>
    private int FindPlace(float x) =>
        elementsParent!.GetAllBelow<MenuCharacterElement>().FindLast(card => card.selectable && card.Transform.Position.x < x) is { } before
            ? before.Transform.SiblingIndex + 1
            : 0;

    /// <summary>A touch in the room closes it, unless it is for somebody who may be put away.</summary>
    private void PointerDown(Vector2 position, int pointerID, int pointerIndex)
    {
        if (!isOpen) return;

        var staysOpen = false;
        foreach (var input in _inputManager!.GetInputs())
        {
            staysOpen |= input is Clickable button && _clickables.Contains(button);
            if (input is not Draggable draggable || draggable.OrNull()?.Get<CharacterController>() is not { } character) continue;

            staysOpen = true;
            OnCharacterRemoved?.Invoke(character);
            draggable.onPointerUp -= Released;
            draggable.onPointerUp += Released;
        }

        if (!staysOpen) Close();
        if (isOpen) Ring?.ResetAutoClose();
    }

    private void Released(UpInputData inputData)
    {
        var draggable = (Draggable)inputData.target;
        draggable.onPointerUp -= Released;
        if (draggable.Transform.Parent != characterHolder && draggable.Get<Shareable>()?.shareableTag is CharacterTag tag) _roomManager!.AddCharacterToLoadedList(tag);
        if (draggable.GameObject.IsActive) draggable.Get<DraggableSocketHandler>()?.Enabled = true;
    }

    private void CategoryTouched(DownInputData inputData)
    {
        Open(Array.IndexOf(_clickables, inputData.target), force: false);
        Ring?.ResetAutoClose();
    }

    private void FavouriteSet(MenuCharacterElement card, int index)
    {
        if (card.character.OrNull()?.Get<Shareable>() is { } shareable)
        {
            shareable.Favorite = card.favourite ? 1u : 0;
            _roomManager!.CurrentRoom?.RoomSaver.KeepFavorite(shareable);
            onFavouriteSet?.Invoke(card);
        }

        Ring?.ResetAutoClose();
    }

    /// <summary>The card goes by itself, once the others have closed up.</summary>
    private void ElementRemoved(MenuCharacterElement card)
    {
        _flights.RemoveAll(static flight => !flight.IsRunning);
        _flights.Add(card.Flight);
        var draggable = card.character!.Get<Draggable>()!;
        _lifted[draggable] = card.Before!;
        draggable.onPointerUp += EndLift;
        card.character!.Get<Rigidbody2D>()?.Type = BodyType.Dynamic;
        Forget(card);
        Ring?.ResetAutoClose();
    }
}
