/*
 * Checks curves and gradients as plain functions of time, without a stage: what they give between
 * their keys, outside them, and with unusual keys. Each test builds its own curve or gradient and
 * compares single values.
 */
namespace Platform.Tests.Motion;

public class CurveTests
{
    [Theory]
    [InlineData(CurveWrap.Default, -1, 1)]
    [InlineData(CurveWrap.Default, 3.5f, 3)]
    [InlineData(CurveWrap.Loop, 3.5f, 2.5f)]
    [InlineData(CurveWrap.Loop, -0.5f, 2.5f)]
    [InlineData(CurveWrap.PingPong, 3.5f, 1.5f)]
    [InlineData(CurveWrap.PingPong, -0.5f, 1.5f)]
    [InlineData(CurveWrap.PingPong, 1.25f, 2.25f)]
    public void Outside_its_keys_a_curve_does_what_its_wrap_says(CurveWrap wrap, float time, float value)
    {
        // Between the keys the value is time + 1, and one round lasts 2. At 3.5, Default holds the
        // last value 3, Loop reads time 1.5 and gives 2.5, PingPong runs back to 0.5 and gives
        // 1.5.
        var curve = AnimationCurve.Linear(0, 1, 2, 3);
        curve.WrapBefore = curve.WrapAfter = wrap;
        Assert.Equal(value, curve.Evaluate(time), 0.001f);
    }

    [Fact]
    public void Keys_stay_in_order_and_odd_curves_give_values()
    {
        // The keys are given in the wrong order on purpose. The infinite tangent makes a step: 0
        // holds right up to the key at 1.
        var curve = new AnimationCurve(new Keyframe(1, 5), new Keyframe(0, 0, 0, float.PositiveInfinity));
        Assert.Equal(0, curve[0].time);
        Assert.Equal(0, curve.Evaluate(0.9f));
        Assert.Equal(5, curve.Evaluate(1));

        Assert.Equal(0, new AnimationCurve().Evaluate(1));
        // Two keys at one time leave a loop of length zero, which must still give a value.
        Assert.Equal(7, new AnimationCurve(new Keyframe(1, 7), new Keyframe(1, 7)) { WrapAfter = CurveWrap.Loop }.Evaluate(3));
        Assert.Equal(0.5f, AnimationCurve.EaseInOut(0, 0, 1, 1).Evaluate(0.5f), 0.001f);
    }

    [Fact]
    public void A_gradient_mixes_colour_and_opacity_apart()
    {
        var gradient = new Gradient(
            [new GradientColor(Color.Red, 0), new GradientColor(Color.Blue, 1)],
            [new GradientAlpha(0, 0.5f), new GradientAlpha(1, 1)]);
        // Before the first opacity key at 0.5 its value 0 holds, while the colour is already a
        // quarter of the way to blue.
        Assert.Equal(new Color(0.75f, 0, 0.25f, 0), gradient.Evaluate(0.25f));
        Assert.Equal(0.5f, gradient.Evaluate(0.75f).a, 0.001f);
        Assert.Equal(Color.White, new Gradient().Evaluate(0.5f));
    }
}
