using System.Collections;
using Content.Common;
using Framework.Extensions;
using Framework.Utility;

namespace Framework.Custom;

/// <summary>A fruit or a bomb in the air. A cut fruit leaves two halves and a splash; a cut bomb ends the game.</summary>
[NotSaved]
public class Zorvi1FruitSliceFruit : Behaviour
{
    private const string StrokeName = "line";
    private const float Faded = 0.015f;
    private const float SecondsToLinger = 1;

    /// <summary>Below it, it has fallen out of the game.</summary>
    public float yReachPosition = 4.18f;

    /// <summary>A bomb's second child smoulders, and its third is the explosion.</summary>
    public bool isBomb;

    /// <summary>The picture of the whole fruit.</summary>
    public GameObject? main;

    /// <summary>Has two children, each with a body.</summary>
    public GameObject? sliced;

    public GameObject? splash;
    public Sprite? splashSprite;
    public ParticleSystemEntity? psSplash;
    public ParticleSystemEntity? psCombo;

    private Zorvi1FruitSliceFruitsController? controller;
    private GameObject? splashGo;
    private GameObject? slicedGo;
    private bool _isCut;

    /// <summary>Whether that has cut it: only a stroke does, and only once.</summary>
    public bool TouchWith(GameObject other)
    {
        if (_isCut || IsLeaving || controller is null || !other.Name.Contains(StrokeName)) return false;

        _isCut = true;
        controller.ShowHint(false);
        Get<Rigidbody2D>()!.Freeze();
        Get<Collider2D>()!.Enabled = false;
        if (isBomb) Explode(controller);
        else StartRoutine(Slice(controller));
        return true;
    }

    /// <summary>A finger has come down on it. That cuts nothing, but it is felt.</summary>
    public void Press()
    {
        if (!_isCut) GetBelow<Lively>()?.Squash(0.3f);
    }

    protected override void WhenStarted()
    {
        controller = GetAbove<Zorvi1FruitSliceFruitsController>();
        if (controller is null) Log.Error("Controller is null", this);
    }

    protected override void WhenFrame()
    {
        if (Transform.Position.y < yReachPosition) Destroy(GameObject);
    }

    protected override void WhenDestroyed()
    {
        Destroy(splashGo);
        Destroy(slicedGo);
        controller?.clones.RemoveAll(clone => ReferenceEquals(clone, GameObject) || ReferenceEquals(clone, slicedGo));
    }

    private static void Scatter(Transform half, float side)
    {
        var body = half.Get<Rigidbody2D>()!;
        body.AddTorque(Dice.Shared.Float(1.5f, 2.5f));
        body.AddForce(new Vector2(side * Dice.Shared.Float(0.1f, 0.5f), 0), ForceMode.Impulse);
    }

    private void Explode(Zorvi1FruitSliceFruitsController game)
    {
        GetBelow<SpriteRenderer>()!.Enabled = false;
        Transform.GetChild(1).Get<ParticleSystemEntity>()!.Stop();
        Transform.GetChild(2).Get<ParticleSystemEntity>()!.Play();
        game.bombSound.Execute();
        game.clones.Remove(GameObject);
        game.GameOver(playAgainScreen: false);
        Destroy(GameObject, SecondsToLinger);
    }

    private IEnumerator Slice(Zorvi1FruitSliceFruitsController game)
    {
        splashGo = Copy(splash!, Transform.Position, Quaternion.Identity, GameObject.Scene);
        var mark = splashGo.Get<SpriteRenderer>()!;
        mark.Sprite = splashSprite;
        psSplash!.Play();
        main!.SetActive(false);

        slicedGo = Copy(sliced!, Transform.Position, Quaternion.Identity, game.Transform);
        game.clones.Add(slicedGo);
        Scatter(slicedGo.Transform.GetChild(0), side: -1);
        Scatter(slicedGo.Transform.GetChild(1), side: 1);

        for (var alpha = 1f; alpha >= Faded; alpha -= Time.Delta)
        {
            mark.Color = mark.Color with { a = alpha };
            yield return null;
        }

        Destroy(splashGo);
        Destroy(GameObject, SecondsToLinger);
    }
}
