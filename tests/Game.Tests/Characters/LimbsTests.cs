/*
 * Moves a bare body with one limb about on a stage and measures how far the limb turns. The
 * constructor hangs the limb below the body, and Move shifts the body a little before each frame,
 * so the component is given no speed, just new positions. The tests then read Angle after a swing,
 * a rest, a pause or a saved pose.
 */
using Framework.Extensions;
using Framework.Utility;

namespace Game.Tests.Characters;

public sealed class LimbsTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly Limbs _limbs;
    private readonly Transform _arm;

    public LimbsTests()
    {
        _limbs = new GameObject("body", new GameObject("person").Transform).Add<Limbs>();
        _limbs.Transform.Position = new Vector3(40, 3);
        _arm = new GameObject("arm", _limbs.Transform).Transform;
        _limbs.limbs = [new() { transform = _arm, rotationSpeed = 8, horizontalBalance = 0.25f }];
        _limbs.maxSpeedFactor = 15;
    }

    /// <summary>
    /// Brings the turn into the range from -180 to 180, so that a limb at 315 degrees reads as -45
    /// and can be compared with the signed values in the tests.
    /// </summary>
    private float Angle => MathF.IEEERemainder(_arm.GetRotation(), 360);

    public void Dispose() => _stage.Dispose();

    [Theory]
    [InlineData(12, 0, -45)]
    [InlineData(-12, 0, 45)]
    [InlineData(0, -12, 22.5f)]
    [InlineData(0, 12, 0)]
    [InlineData(5, 0, 0)]
    public void ALimbSwingsAgainstTheWayAndSettles(float x, float y, float swung)
    {
        Move(x, y, seconds: 2);
        Assert.Equal(swung, Angle, 0.2f);
        Move(0, 0, seconds: 1);
        Assert.Equal(0, Angle, 0.2f);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(240)]
    public void ItSwingsAlikeAtAnyFrameRate(int rate)
    {
        Move(0, 0, seconds: 0.1f, rate);
        Move(9, 0, seconds: 0.2f, rate);
        Assert.Equal(-28.5f, Angle, 1.2f);
    }

    [Fact]
    public void TheWayMadeDuringABreakJerksNothing()
    {
        // The constructor put the body at (40, 3) after the component was added, and that jump
        // must not swing the limb either.
        Move(0, 0, seconds: 0.05f);
        Assert.Equal(0, Angle);

        foreach (var pause in new Action<bool>[] { _limbs.SetFreeze, paused => _limbs.Enabled = !paused })
        {
            pause(true);
            Move(50, 0, seconds: 0.5f);
            pause(false);
            Move(0, 0, seconds: 0.05f);
            Assert.Equal(0, Angle);
        }
    }

    [Fact]
    public void ALimbThatWasSavedCrookedStraightensSlowly()
    {
        _limbs.isSaved = true;
        _arm.SetRotation(30);

        Move(0, 0, seconds: 0.05f);
        Assert.InRange(Angle, 10, 29);
        _limbs.SetToDefaults(capturePose: true);
        Assert.Equal(0, Angle);
        _limbs.SetFromCapture();
        Assert.InRange(Angle, 10, 29);
        Move(0, 0, seconds: 1);
        Assert.Equal(0, Angle, 0.2f);
    }

    private void Move(float x, float y, float seconds, int rate = 60)
    {
        for (var frame = 0; frame < MathF.Round(seconds * rate); frame++)
        {
            // x and y are units a second: 12 at 60 frames a second makes steps of 0.2.
            _limbs.Transform.Move(new Vector3(x, y) / rate);
            _stage.RunFrame(1f / rate);
        }
    }
}
