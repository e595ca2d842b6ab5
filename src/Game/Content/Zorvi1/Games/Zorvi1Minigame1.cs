/*
 * Moves a level of tiles past the flyer until its trigger meets the floor layer. WhenStarted lays
 * the first tiles and reads the best score, ResetGame prepares a flight, and StartMove lets the
 * level go. From then on WhenFrame moves the level, turns its distance into points and replaces
 * the first tile once it is past minXPos. Died stops the steering and opens the end screen; isDead
 * keeps that from happening twice and lets the space key begin again.
 */
using System.Collections;
using Framework.Actions;
using Framework.Core;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>The flying game, on the flyer itself: a finger steers it while a row of tiles passes, until it touches something.</summary>
[NotSaved]
public class Zorvi1Minigame1 : MiniGameBase
{
    private const string BestKey = "flyerhighscore";
    private const float OutOfSight = 100;
    private const float PointsPerUnit = 10;
    private const int MostPoints = 99999;
    private const int FixedTiles = 2;
    private const float SecondsToCheer = 0.8f;

    public Transform gameLevel = null!;

    /// <summary>Of the level, in units a second to the right.</summary>
    public float speed;

    /// <summary>Children of the level, more than are shown at once. Each flight begins with the first two.</summary>
    public Transform[] allTiles = [];

    public Room? living;
    public Room? kidsRoom;
    public float tileSize;
    public int startTileNum;
    public Transform tileRemovePos = null!;
    public Transform playerPos = null!;
    public TextMesh scoreText = null!;
    public TextMesh highScoreText = null!;

    /// <summary>They end with the flight.</summary>
    public ActionAudioControl[] sounds = [];

    public ActionAudioControl endGameSound = null!;
    public ActionAudioControl highScoreSound = null!;
    public ActionAudioControl? bgSound;
    public Transform endScreen = null!;
    public Transform endScreenBG = null!;
    public bool isDead;
    public TextLabel currentScore = null!;
    public RoomNavigator roomNavigator = null!;

    /// <summary>
    /// The tiles on show in the order they were laid, so the first is the next to go.
    /// GenerateNewTile draws its random ones from those not in here.
    /// </summary>
    private readonly List<Transform> tiles = [];
    private ObjectDrag move = null!;
    private float minXPos;
    /// <summary>
    /// Where the next tile goes, within the level. It grows by tileSize with each tile: at a size
    /// of 20 the third one lies at 40.
    /// </summary>
    private float tileOffset;
    private int highscore;
    private int score;
    private bool canMove;

    public void ResetGame()
    {
        // Ends a cheer that is still waiting from the last flight.
        StopRoutines();
        HideEndScreen();
        StartGame();
        isDead = canMove = false;
        score = 0;
        currentScore.Text = "0";
        move.moveX = move.moveY = true;
        // The score is worked out from this x, so the count begins anew only if the level goes
        // back to 0.
        gameLevel.LocalPosition = gameLevel.LocalPosition with { x = 0 };
        Transform.Position = playerPos.Position with { z = Transform.Position.z };
        LayTiles(startTileNum);
    }

    public void StartMove() => canMove = true;

    public void StopMove() => canMove = false;

    public void Died()
    {
        if (isDead) return;

        isDead = true;
        ShowEndScreen();
        move.moveX = move.moveY = false;
    }

    public void ShowEndScreen()
    {
        scoreText.Text = $"{score}";
        endGameSound.Execute();
        // An error in StopGame is only logged, so that the end screen still opens and the player
        // can go on.
        try
        {
            StopGame(score, highscore);
        }
        catch (Exception error)
        {
            Log.Error("Can not stop game: " + error, this);
        }

        foreach (var sound in sounds) sound.Revert();
        GamePanel.Open(endScreenBG.GameObject, endScreen.GameObject);
        StartRoutine(SetHighScore());
    }

    public void HideEndScreen() => GamePanel.Close(endScreenBG.GameObject, endScreen.GameObject);

    public void RemoveTile()
    {
        if (tiles.Count == 0) return;

        Hide(tiles[0]);
        tiles.RemoveAt(0);
    }

    /// <param name="i">Which of all tiles, if it is forced.</param>
    /// <param name="force">Otherwise it is any tile that is not shown.</param>
    public void PlaceNewTile(int i, bool force)
    {
        if (GenerateNewTile(i, force) is not { } tile)
        {
            Log.Warning($"{Name} has only {allTiles.Length} tiles for a level of {startTileNum}.", this);
            return;
        }

        tiles.Add(tile);
        // A y of 0 brings the tile into view, as Hide had moved it to 100.
        tile.LocalPosition = tile.LocalPosition with { x = tileOffset, y = 0 };
        tileOffset += tileSize;
    }

    protected override void WhenStarted()
    {
        bgSound.OrNull()?.Execute();
        var origin = MiniGameMemory.ReadOrigin(ifUnknown: "abc");
        Log.Info(origin);
        roomNavigator.AimAt(origin, living, kidsRoom);
        LayTiles(FixedTiles);
        // ResetGame and Died both use it, so neither may run before this.
        move = Get<ObjectDrag>()!;
        highscore = MiniGameMemory.ReadBest(BestKey);
        // Read once, in world units like the tile positions it is compared with; moving the marker
        // later has no effect.
        minXPos = tileRemovePos.Position.x;
    }

    protected override void WhenFrame()
    {
        // ResetGame leaves canMove off, so the same frame goes no further than the next line.
        if (isDead && Stage.Current.Input.SpacePressed) ResetGame();
        if (!canMove || isDead || !IsPlaying || gameLevel == null) return;

        // Counts the distance from 0 in either direction: an x of -12.34 gives 123 points. The
        // lower bound makes the first moving frame show 1.
        var reached = (int)Math.Clamp(MathF.Abs(gameLevel.LocalPosition.x * PointsPerUnit), 1, MostPoints);
        if (reached != score) currentScore.Text = $"{score = reached}";

        gameLevel.SetXPosition(gameLevel.Position.x + speed * Time.Delta);
        if (tiles.Count == 0 || tiles[0].Position.x >= minXPos) return;

        // Removing comes first, so the old tile is among the hidden ones and there is at least one
        // to pick from.
        RemoveTile();
        PlaceNewTile(0, force: false);
    }

    protected override void WhenTriggerEntered(Collider2D other)
    {
        if (IsPlaying && other.GameObject.Layer == GameLayers.Floor) Died();
    }

    /// <summary>
    /// Puts all tiles away and lays a new row from 0. With three tiles and a count of 5, the fourth
    /// request finds none and warns once; tiles.Count then stays at 3 and the loop ends.
    /// </summary>
    private void LayTiles(int count)
    {
        foreach (var tile in allTiles) Hide(tile);
        tiles.Clear();
        tileOffset = 0;
        // Once the tiles have run out, asking again brings none.
        for (var i = 0; i < count && tiles.Count == i; i++) PlaceNewTile(i, i < FixedTiles);
    }

    private static void Hide(Transform tile) => tile.LocalPosition = tile.LocalPosition with { y = OutOfSight };

    private Transform? GenerateNewTile(int i, bool force)
    {
        // An index beyond the array gives null, which PlaceNewTile takes as no tile left.
        if (force) return allTiles.ElementAtOrDefault(i);

        var hidden = allTiles.Except(tiles).ToList();
        return hidden.Count == 0 ? null : Dice.Shared.Pick(hidden);
    }

    private IEnumerator SetHighScore()
    {
        var isBest = MiniGameMemory.Beat(BestKey, ref highscore, score);
        highScoreText.Text = $"{highscore}";
        if (!isBest) yield break;

        yield return Wait.Seconds(SecondsToCheer);
        highScoreSound.Execute();
    }
}
