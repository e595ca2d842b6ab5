namespace Framework.Extensions;

/// <summary>The page of one game in the gift book.</summary>
[NotSaved]
public class GiftPage : Behaviour
{
    public void Show(GiftMenu.ItemSet itemset)
    {
        for (var i = 0; i < itemset.items.Length; i++) itemset.items[i].OrNull()?.SetActive(i <= itemset.current);
        GameObject.SetActive(true);
    }

    public void Hide() => GameObject.SetActive(false);
}
