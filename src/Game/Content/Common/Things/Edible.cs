using Framework.Core;

namespace Content.Common;

/// <summary>Food that shows how much of it has been eaten. When it comes back, it is whole and fresh again.</summary>
[SavedLast]
public class Edible : Component
{
    /// <summary>What it looks like after each bite. After one more it is gone.</summary>
    public Sprite[] Bitten = [];

    /// <summary>What it looked like before the first bite.</summary>
    public Sprite? Whole;

    public int Bites;

    private SpriteRenderer? Picture => Transform.ChildCount > 0 ? Transform.GetChild(0).Get<SpriteRenderer>() : null;

    /// <summary>False when nothing would be left of it.</summary>
    public bool Bite()
    {
        if (Bites >= Bitten.Length || Picture is not { } picture) return false;

        if (Bites == 0) Whole = picture.Sprite;
        picture.Sprite = Bitten[Bites++];
        return true;
    }

    protected override void WhenCreated()
    {
        if (Get<Draggable>() is { } food) food.onRespawned += _ => MakeWhole();
    }

    private void MakeWhole()
    {
        if (Picture is not { } picture) return;

        picture.Color = Color.White;
        if (Bites > 0) picture.Sprite = Whole;
        Bites = 0;
    }
}
