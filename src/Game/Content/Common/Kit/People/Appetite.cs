using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;

namespace Content.Common;

/// <summary>
/// The face of somebody who is fed, beside the socket of the mouth: it opens for food and drink, chews each bite, and laughs
/// when all is gone.
/// </summary>
[SavedLast, Needs(typeof(Socket))]
public class Appetite : Behaviour, IPutToRest
{
    private const float SecondsToChew = 0.35f;
    private const float ChewsPerSecond = 6;

    /// <summary>The picture of the mouth wide open.</summary>
    public GameObject? Open;

    private SocketHandlerBase? _offer;
    private FoodItem? _food;
    private LiquidItem? _drink;
    private bool _hasTasted;
    private float _chews;

    public void PutToRest()
    {
        Offer(null);
        _chews = 0;
        Open.OrNull()?.SetActive(false);
    }

    protected override void WhenCreated()
    {
        var mouth = Get<Socket>()!;
        mouth.onEnteringOverSocket += (_, thing, _, _) => Offer(thing);

        // Of two that are held there, one may be taken away.
        mouth.onStayingOverSocket += (_, thing, _, _) =>
        {
            if (_offer is null) Offer(thing);
        };
        mouth.onExitingFromSocket += (_, thing, _, _) => Offer(ReferenceEquals(thing, _offer) ? null : _offer);
    }

    protected override void WhenFrame()
    {
        if (_offer is null && _chews <= 0 && Open.OrNull() is not { IsActive: true }) return;

        // Another finger has taken it off its plate.
        if (_food.OrNull() is { CanBeEaten: true } food && !food.IsChildOf(_offer!)) Offer(null);

        _chews -= Time.Delta;
        var drinks = _drink.OrNull() is { drinking: true };
        var wantsMore = drinks || _food.OrNull() is { CanBeEaten: true };
        if (_hasTasted && !wantsMore) GetAbove<CharacterBase>()?.GetBelow<Laughter>()?.Laugh();

        _hasTasted = wantsMore && (_hasTasted || drinks);
        Open.OrNull()?.SetActive(_chews > 0 ? _chews * ChewsPerSecond % 1 < 0.5f : wantsMore);
    }

    private void Offer(SocketHandlerBase? thing)
    {
        if (ReferenceEquals(thing, _offer)) return;

        _food?.OnConsuming -= Chew;
        _drink = thing?.Get<LiquidItem>();

        // What lies in a pot is not eaten with what is drunk from it.
        _food = _drink is null ? thing?.GetBelow<FoodItem>() : null;
        _food?.OnConsuming += Chew;
        (_offer, _hasTasted) = (thing, false);
    }

    private void Chew() => (_chews, _hasTasted) = (SecondsToChew, true);
}
