/*
 * Checks animators that turn through pages: which events they tell, when they turn, and how runs
 * end, repeat, pause and start over. Book builds an animator whose pages are objects named by
 * their index, with half a second for each page, and writes its events with their index into the
 * playground's Heard list. Shown reads the pages back by asking which objects are active. Tests
 * let time pass with Wait and mostly stop 0.1 s after a page is due, so that rounding to frames
 * does not matter.
 */
using Framework.Actions;
using Game.Tests.Interaction;

namespace Game.Tests.Logic;

public sealed class FlipBookTests : IDisposable
{
    private readonly Playground _play = new();

    public void Dispose() => _play.Dispose();

    [Fact]
    public void A_run_tells_each_of_its_moments()
    {
        var book = Book(4);
        book.Execute();
        Wait(1.6f);
        // The book already rests on page 0, so this page is no change. The others follow after
        // 0.5, 1 and 1.5 s.
        Assert.Equal("start 0, execute 0, change 1, change 2, change 3", _play.Hear());
        Wait(0.5f);
        // The last page keeps its half second before the run ends. "execute end" gives the index
        // one past the last page, "end" the page that stays.
        Assert.Equal("execute end 4, end 3", _play.Hear());
        Assert.Equal("3", Shown(book));

        // Back again; the first step comes at once.
        book.ExecuteRevert();
        Wait(1.6f);
        Assert.Equal("start 3, change 2, revert 2, change 1, change 0, revert end -1, end -1", _play.Hear());
        // After a way back the index stands one before the first page and the direction points
        // forward again, ready for the next Execute.
        Assert.Equal((1, -1), (book.direction, book.currentIndex));
        Assert.False(book.isOn);
    }

    [Fact]
    public void A_run_from_the_beginning_shows_each_page_in_its_time()
    {
        var book = Book(3);
        book.rewindOnStart = true;
        book.Execute();
        // Rewinding puts the index before the first page, so page 0 is told as a change of its
        // own, unlike in a run that starts from rest.
        Assert.Equal("start -1, execute -1", _play.Hear());
        Wait(1.6f);
        Assert.Equal("change 0, change 1, change 2", _play.Hear());
    }

    [Fact]
    public void One_that_rewinds_at_once_answers_at_once()
    {
        var book = Book(3);
        (book.rewindOnStart, book.rewindsAtOnce) = (true, true);
        book.Execute();
        // Page 0 is already showing, so going back to it would look like no answer at all; the
        // command turns to page 1 instead.
        Assert.Equal("1", Shown(book));
        Wait(1.1f);
        Assert.Equal("2", Shown(book));

        book.Execute();
        Assert.Equal("0", Shown(book));
        Wait(0.6f);
        Assert.Equal("1", Shown(book));

        // In the middle of a run, too.
        book.Execute();
        Assert.Equal("0", Shown(book));
        book.Execute();
        // The command before has just brought page 0, so the same rule applies as at the start:
        // this one goes on to page 1.
        Assert.Equal("1", Shown(book));
        Wait(0.6f);
        Assert.Equal("2", Shown(book));

        // Or from any page that it rests on.
        book.Pause();
        book.Execute();
        Assert.Equal("0", Shown(book));
    }

    [Theory]
    [InlineData(AnimCompleteActions.PingPong, "0 1 2 1 0 1 2 1")]
    [InlineData(AnimCompleteActions.Loop, "0 1 2 0 1 2 0 1")]
    public void A_run_can_go_on_for_ever(AnimCompleteActions end, string pages)
    {
        var book = Book(3);
        book.endBehaviour = end;
        book.Execute();
        var seen = new List<string> { Shown(book) };
        book.OnAnimationChange += (_, _, _) => seen.Add(Shown(book));
        Wait(6);
        // Changes that leave the same page showing are dropped before comparing. Only the
        // beginning is compared, since the run goes on for as long as there are frames.
        Assert.StartsWith(pages, string.Join(' ', seen.Where((page, i) => i == 0 || page != seen[i - 1])), StringComparison.Ordinal);
    }

    [Theory]
    [InlineData(0, AnimCompleteActions.Loop, true)]
    [InlineData(1, AnimCompleteActions.Loop, true)]
    [InlineData(1, AnimCompleteActions.Stop, true)]
    [InlineData(1, AnimCompleteActions.Stop, false)]
    public void A_book_with_hardly_a_page_can_go_on_for_ever_too(int pages, AnimCompleteActions end, bool atOnce)
    {
        var book = Book(pages);
        (book.endBehaviour, book.rewindOnStart, book.rewindsAtOnce) = (end, true, atOnce);
        // Here the end of one run asks for the next, so a run over a single page must not end
        // within the same call for ever.
        if (end == AnimCompleteActions.Stop) book.OnAnimationEnd += (_, _, _) => book.Revert();
        book.Execute();
        Wait(3);
        book.Pause();
        book.Revert();
        Wait(3);
        // An empty book tells nothing at all, not even a start or an end.
        Assert.Equal(pages > 0, _play.Hear() is not "");
    }

    [Fact]
    public void Step_by_step_each_command_turns_one_page()
    {
        var book = Book(3);
        book.stepByStep = true;
        for (var page = 1; page < 3; page++)
        {
            book.Execute();
            // Two seconds would be enough for four pages, so this shows that the run stops after
            // one.
            Wait(2);
            Assert.Equal(page.ToString(), Shown(book));
        }

        Assert.Equal(ActionBaseAnimator.LastCommand.None, book.lastCommand);
    }

    [Fact]
    public void A_paused_or_hidden_run_can_be_taken_up_again()
    {
        var book = Book(4);
        book.Execute();
        Wait(0.6f);
        book.Pause();
        Assert.False(book.isOn);
        Wait(2);
        Assert.Equal("1", Shown(book));
        book.Resume();
        Wait(0.6f);
        Assert.Equal("2", Shown(book));

        book.GameObject.SetActive(false);
        book.GameObject.SetActive(true);
        // Hiding the object stops the run but keeps its page: Execute goes on from 2 to 3 and does
        // not start over.
        book.Execute();
        Wait(0.6f);
        Assert.Equal("3", Shown(book));
        // Empties the list, so that only the events of the reset are compared below.
        _play.Hear();
        book.ResetAnimation(true);
        Assert.Equal("end 0", _play.Hear());
        Assert.Equal("0", Shown(book));

        // The first page has its time, too.
        book.Execute();
        Wait(0.3f);
        Assert.Equal("0", Shown(book));
    }

    /// <summary>
    /// A positive number adds pages after the current one, a negative number pages before it. At
    /// the edge they are left out, or wrap round with loops set: page 4 and one more give 0. Shown
    /// lists by position, hence "0 4".
    /// </summary>
    [Theory]
    [InlineData(2, 1, false, "2 3")]
    [InlineData(4, 1, false, "4")]
    [InlineData(4, 1, true, "0 4")]
    [InlineData(0, -1, true, "0 4")]
    [InlineData(3, -2, false, "1 2 3")]
    public void Neighbours_show_too(int index, int more, bool loops, string shown)
    {
        var book = Book(5);
        (book.additionalObjects, book.additionalLoop) = (more, loops);
        book.Display(index, 0);
        Assert.Equal(shown, Shown(book));
    }

    [Fact]
    public void An_index_outside_stays_near_and_shows_nothing_new()
    {
        Complaints.Expect("Incorrect Sprite index");
        var picture = new GameObject("sign").Add<SpriteRenderer>();
        var sign = picture.GameObject.Add<ActionSpriteAnimator>();
        sign.sprites = [.. Enumerable.Range(0, 3).Select(i => Sprite.Create(new Texture2D(1, 1), new Rect(0, 0, 1, 1), Vector2.Zero, name: "page " + i))];
        _play.Run(1);
        sign.Display(1, 0);
        sign.Display(7, 0);
        Assert.Equal("page 1", picture.Sprite!.Name);
        // The index 7 is cut to 3, one past the last of three sprites, while the picture keeps
        // page 1. The next run therefore begins again with page 0.
        Assert.Equal(3, sign.currentIndex);
        sign.Execute();
        Wait(1.1f);
        Assert.Equal("page 0", picture.Sprite.Name);
    }

    private ActionGameObjectAnimator Book(int pages)
    {
        var book = new GameObject("book").Add<ActionGameObjectAnimator>();
        book.changeInterval = 0.5f;
        book.gameObjects = [.. Enumerable.Range(0, pages).Select(i => new GameObject(i.ToString()))];
        book.OnAnimationStart += Hear("start");
        book.OnAnimationEnd += Hear("end");
        book.OnAnimationChange += Hear("change");
        book.OnAnimationExecute += Hear("execute");
        book.OnAnimationExecuteEnd += Hear("execute end");
        book.OnAnimationRevert += Hear("revert");
        book.OnAnimationRevertEnd += Hear("revert end");
        // The handlers are in place before this frame, in which the animator starts up, and no
        // command comes before it.
        _play.Run(1);
        return book;

        ActionBaseAnimator.Delegate Hear(string moment) => (_, index, _) => _play.Heard.Add($"{moment} {index}");
    }

    private static string Shown(ActionGameObjectAnimator book) => string.Join(' ', book.gameObjects.Where(page => page!.IsActive).Select(page => page!.Name));

    /// <summary>
    /// The playground runs 30 frames a second; rounding keeps a product such as 0.6 * 30 from
    /// losing a frame.
    /// </summary>
    private void Wait(float seconds) => _play.Run((int)MathF.Round(seconds * 30));
}
