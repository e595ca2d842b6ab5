using System.Collections;
using Framework.Core;
using Framework.Core.Sockets;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>
/// A booth with a chair. On its closed door a marker shows the patient's head, which two arrows move; while that is high
/// enough, the green button prints a sheet.
/// </summary>
[SavedLast]
public sealed class Zorvi3XRayMachine : Behaviour, IPutToRest
{
    private const int Low = 0;
    private const int Middle = 1;
    private const int High = 2;
    private const float HighMark = 0.1f;
    private const float SecondsAtMark = 0.3f;
    private const float SecondsToClose = 1.05f;

    /// <summary>Its x is the marker's highest place.</summary>
    public Vector2 maxPos;

    /// <summary>Its x is the marker's lowest place; above its y the booth prints.</summary>
    public Vector2 minPos;

    /// <summary>Steps of an arrow to the unit.</summary>
    public float moveModifier = 5;

    /// <summary>The chair's places in the room: low, middle, high.</summary>
    public Vector2[] positions = [];

    public float timeToMove = 0.6f;
    public ParticleSystemEntity? particle;
    public Socket? sittingSocket;

    [RequiredField]
    public Transform? chairs;

    [RequiredField]
    public Transform? skullOnDoor;

    /// <summary>The press on its clickable closes it.</summary>
    public GameObject? door;

    public GameObject? alarmLight;
    public SpriteRenderer? chairBot;
    public Sprite?[] chairBotSprites = [];
    public GameObject? arrowUp;
    public GameObject? arrowDown;
    public BoxCollider2D? greenButton;

    /// <summary>The last of several is never chosen: list it twice.</summary>
    public SimpleSpawner?[] fullSpawners = [];

    public SimpleSpawner? emptySpawner;
    public bool doorOpened;

    private int spawnerIndex;
    private bool hasCharacter;
    private Transform? charFace;
    private int _sheetsOwed;
    private Routine? _chairRide;

    private float Mark => skullOnDoor!.LocalPosition.y;

    public void DoorClosed()
    {
        ShowDoor(isOpen: false);
        if (charFace != null) skullOnDoor!.Position = new Vector3(skullOnDoor.Position.x, charFace.Position.y);

        CanPrint();
    }

    public void DoorIsOpening()
    {
        ShowDoor(isOpen: true);
        SetReady(false);
        _chairRide?.Stop();
        _chairRide = StartRoutine(ChairMoveDown());
        particle.OrNull()?.Play();
    }

    public void PrintXRay()
    {
        var waitTime = doorOpened ? SecondsToClose : 0;
        if (doorOpened) door.OrNull()?.Get<Clickable>()?.PointerDown(Vector2.Zero, 0, 0);

        StartRoutine(PrintEnum(waitTime));
    }

    public IEnumerator PrintEnum(float waitTime)
    {
        _sheetsOwed++;
        yield return Wait.Seconds(waitTime);

        Print();
    }

    public void ClickUp() => MoveMark(Mark < maxPos.x ? 1 : 0);

    public void ClickDown() => MoveMark(Mark > minPos.x ? -1 : 0);

    public void CanPrint() => SetReady(Mark > minPos.y);

    public void PutToRest()
    {
        StopRoutines();
        while (_sheetsOwed > 0) Print();
        SetChair(Middle);
    }

    protected override void WhenStarted()
    {
        sittingSocket.Watch(SittingSocketReceive, SittingSocketRemove);

        // Since the last visit the drawer may have fetched the patient from behind the shut door.
        if (!hasCharacter) HideSkull();
    }

    protected override void WhenDestroyed() => sittingSocket.StopListening(SittingSocketReceive, SittingSocketRemove);

    private void SittingSocketReceive(Socket seat, SocketHandlerBase? patient)
    {
        spawnerIndex = Dice.Shared.Int(Math.Max(fullSpawners.Length - 1, 1));
        (charFace, hasCharacter) = (patient.OrNull()?.GetBelow<CharacterFace>()?.Transform, true);
    }

    private void SittingSocketRemove(Socket seat, SocketHandlerBase? patient)
    {
        (charFace, hasCharacter) = (null, false);
        HideSkull();
    }

    private void HideSkull() => skullOnDoor.OrNull()?.GameObject.SetActive(false);

    private void ShowDoor(bool isOpen)
    {
        doorOpened = isOpen;
        arrowUp.OrNull()?.SetActive(!isOpen);
        arrowDown.OrNull()?.SetActive(!isOpen);
        skullOnDoor!.GameObject.SetActive(!isOpen && hasCharacter);
    }

    private void MoveMark(int steps)
    {
        skullOnDoor!.Position += skullOnDoor.Rotation * new Vector3(0, steps / moveModifier);
        CanPrint();
    }

    private void SetReady(bool isReady)
    {
        alarmLight.OrNull()?.SetActive(isReady);
        greenButton.OrNull()?.Enabled = isReady;
    }

    private void Print()
    {
        _sheetsOwed--;
        (hasCharacter ? fullSpawners.ElementAtOrDefault(spawnerIndex) : emptySpawner).OrNull()?.SpawnItem();
    }

    private IEnumerator ChairMoveDown()
    {
        if (positions.Length <= High) yield break;

        SetChair(Mark > HighMark ? High : Mark < 0 ? Low : Middle);
        yield return Wait.Seconds(SecondsAtMark);

        chairs!.TweenMoveY(positions[Middle].y, timeToMove);
        yield return Wait.Seconds(timeToMove);

        SetChair(Middle);
    }

    private void SetChair(int height)
    {
        chairs!.KillTweens();
        if (height < positions.Length) chairs!.Position = positions[height];
        if (height < chairBotSprites.Length) chairBot.OrNull()?.Sprite = chairBotSprites[height];
    }
}
