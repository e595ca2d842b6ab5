/*
 * Counts down to the next bite while the socket holds food, and shows the open mouth to match.
 * Receiving food only resets the countdown; the base class gets its turn in Eat, once Bite no
 * longer returns true. Gape and Shut hold the mouth open or release it from outside, through
 * _waits.
 */
using Framework.Core.Sockets;
using Framework.Extensions;

namespace Content.Common;

/// <summary>Opens for food that is held before it, and eats bite by bite what it is given.</summary>
[SavedLast]
public class Mouth : SocketDestroyOnReceive
{
    private const float SecondsToFirstBite = 0.35f;
    private const float SecondsPerBite = 0.75f;
    private const float SecondsToChew = 0.45f;
    private const float ChewsPerSecond = 5;

    /// <summary>The picture of it wide open.</summary>
    public GameObject? Open;

    public AudioClip? BiteSound;

    public GameObject? Crumbs;

    private bool _waits;
    private float _untilBite = SecondsToFirstBite;
    private float _chews;

    public void Gape() => _waits = true;

    public void Shut() => _waits = false;

    /// <summary>The food stays before the mouth until the last bite.</summary>
    protected override void Socket_ReceivedHandler(Socket socket, SocketHandlerBase? socketHandlerBase)
    {
        _waits = false;
        _untilBite = SecondsToFirstBite;
    }

    protected override void WhenFrame()
    {
        _chews -= Time.Delta;
        var food = socket is { Count: > 0 } mouth && mouth.elements[0] != null ? mouth.elements[0] : null;
        // The countdown moves only while there is food, because && skips it otherwise.
        if (food is not null && (_untilBite -= Time.Delta) <= 0) Eat(food);
        // Food keeps it open between bites. Chewing starts at 0.45 * 5 = 2.25 and falls to 0; the
        // fraction is above 0.5 from 2 to 1.5 and from 1 to 0.5, so it opens twice.
        if (Open.OrNull() is { } open) open.SetActive(_waits || (food is not null && _chews <= 0) || (_chews > 0 && _chews * ChewsPerSecond % 1 > 0.5f));
    }

    private void Eat(SocketHandlerBase food)
    {
        (_untilBite, _chews) = (SecondsPerBite, SecondsToChew);
        this.Say(BiteSound);
        if (Crumbs.OrNull() is { } crumbs) Copy(crumbs, Transform.Position, Quaternion.Identity, GameObject.Scene);
        // Food without an Edible gives null, which is not true, so its first bite is also its
        // last.
        if (food.Get<Edible>()?.Bite() == true)
        {
            food.Transform.PunchScale(new Vector3(0.12f, -0.12f, 0), 0.25f, vibrato: 4);
            return;
        }

        base.Socket_ReceivedHandler(socket!, food);
        GetAbove<CharacterBase>()?.GetBelow<Laughter>()?.Laugh();
    }
}
