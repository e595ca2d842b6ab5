namespace Services.CrossPromo.UI;

/// <summary>Shakes when it is tapped, and acts afterwards. Of taps that follow each other within a shake the last one counts.</summary>
public class UIClickable : UIObject, IPointerClick
{
    public bool shakeOnTap = true;
    public float ShakeDuration = 0.1f;
    public float ShakeStrenght = 0.1f;

    private Tween _tweener;

    public virtual void OnPointerClick(in PointerEvent pointer) => Log.Info("### Clicked on: " + Name);

    public virtual void OnClick(Action callback)
    {
        if (!shakeOnTap)
        {
            callback();
            return;
        }

        _tweener.Kill();
        Transform.LocalScale = DefaultScale;
        _tweener = Transform.PunchScale(Vector3.One * ShakeStrenght, ShakeDuration, vibrato: 2, elasticity: 1).OnCompleted(() =>
        {
            Transform.LocalScale = DefaultScale;
            callback();
        });
    }

    /// <summary>A shake that went on would bring it back.</summary>
    public override void Hide()
    {
        _tweener.Kill();
        base.Hide();
    }

    void IPointerClick.WhenPointerClicked(in PointerEvent pointer) => OnPointerClick(pointer);
}

/// <summary>Puts a panel away.</summary>
public class UICloseButton : UIClickable
{
    public UIObject? Target;

    public override void OnPointerClick(in PointerEvent pointer) => OnClick(() =>
    {
        if (Target != null) Target.Hide();
        else Log.Error("### UICloseButton target is null.", this);
    });
}
