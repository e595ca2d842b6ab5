using Framework.Core;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>A bush on which a flower opens wherever it is tapped, unless there is one already.</summary>
[Needs(typeof(Clickable))]
public class Zorvi1FlowerBush : Behaviour, IPutToRest
{
    private const float SecondsToGrow = 0.5f;

    /// <summary>It grows from the size it has to 1. Its circle collider is the room it needs.</summary>
    [RequiredField]
    public GameObject? flowerToGenerate;

    public AudioClip? sound;

    private readonly List<Transform> flowersPos = [];
    private readonly List<Tween> _growing = [];
    private Clickable? clickable;

    public void PutToRest()
    {
        foreach (var growth in _growing) growth.Kill(complete: true);
        _growing.Clear();
    }

    public void LetGoOf(GameObject leaving) => PutToRest();

    protected override void WhenStarted()
    {
        clickable = Get<Clickable>();
        clickable?.onPointerTap += Plant;
        flowersPos.AddRange(Transform.Children.Where(static child => child.Get<CircleCollider2D>() is not null));
    }

    /// <summary>A flower that is picked at once must not stay a bud.</summary>
    protected override void WhenChildrenChanged()
    {
        if (flowersPos.Exists(flower => flower != null && flower.Parent != Transform && flower.LocalScale != Vector3.One)) PutToRest();
    }

    protected override void WhenDestroyed() => clickable?.onPointerTap -= Plant;

    private void Plant(UpInputData inputData)
    {
        var pos = inputData.worldPosition;
        flowersPos.RemoveAll(static flower => flower == null);
        if (flowerToGenerate == null || flowersPos.Exists(flower => flower.Get<CircleCollider2D>()?.Contains(pos) == true)) return;

        var planted = Copy(flowerToGenerate!, pos, Quaternion.Identity, Transform).Transform;
        flowersPos.Add(planted);
        planted.Get<Draggable>()?.StayWhereMade();
        this.PlayHere(sound);
        _growing.RemoveAll(static growth => !growth.IsRunning);
        _growing.Add(planted.TweenScale(1, SecondsToGrow).Ease(Ease.OutElastic));
    }
}
