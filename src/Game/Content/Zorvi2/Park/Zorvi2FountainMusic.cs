using System.Collections;
using Framework.Actions;
using Framework.Core.FlatLight;

namespace Framework.Custom;

/// <summary>A fountain whose jets and lamps follow the loudness of its music. The pose of its sculpture chooses the piece, or silence.</summary>
public sealed class Zorvi2FountainMusic : Behaviour
{
    private const int SilentPose = 2;
    private const int CalmSpeed = 4;
    private const float CalmLifetime = 1.2f;
    private const int HighestLevel = 10;

    public int sampleDataLength = 1024;

    /// <summary>Seconds between two measures.</summary>
    public float waitTime;

    /// <summary>Turns loudness into the speed of the jets. Each whole speed from 4 to 10 has a colour.</summary>
    public float speedMultiplyer;

    public float lifetimeMultiplyer;
    public ParticleSystem?[] waters = [];

    /// <summary>Three pieces.</summary>
    public AudioClip?[] musics = [];

    public AudioSource? source;

    /// <summary>Eight; the first is for what is louder than all the others.</summary>
    public Color[] colors = [];

    /// <summary>Each has a light source beside it.</summary>
    public SpriteRenderer?[] spots = [];

    public ActionGameObjectAnimator? sculptureAnim;

    private AudioClip? clip;
    private float[] clipSampleData = [];
    private Routine? _measuring;

    public void CheckSculpture()
    {
        if (sculptureAnim == null || source == null) return;

        var pose = sculptureAnim.currentIndex;
        if (pose == SilentPose)
        {
            FallSilent();
            return;
        }

        source.Clip = musics.ElementAtOrDefault(pose is 0 or 1 ? pose : 2);
        Execute();
    }

    public void Execute()
    {
        foreach (var water in waters) water.OrNull()?.Play();
        clipSampleData = new float[Math.Max(sampleDataLength, 1)];
        clip = source.OrNull()?.Clip;
        source.OrNull()?.Play();
        _measuring?.Stop();
        _measuring = StartRoutine(ExecuteEnum());
    }

    public IEnumerator ExecuteEnum()
    {
        while (source.OrNull() is { IsPlaying: true })
        {
            yield return Wait.Seconds(waitTime);
            if (GetLoudness() * speedMultiplyer > CalmSpeed)
            {
                ChangeParticle();
                CalcColor();
            }
            else
            {
                SetJets(CalmSpeed, CalmLifetime);
            }
        }
    }

    /// <summary>The mean height of the samples that are about to be played.</summary>
    public float GetLoudness()
    {
        if (clip == null || source == null) return 0;

        Array.Clear(clipSampleData);
        clip.Read(clipSampleData, source.Position);
        var sum = 0f;
        foreach (var sample in clipSampleData) sum += MathF.Abs(sample);
        return sum / clipSampleData.Length;
    }

    public void ChangeParticle()
    {
        var loudness = GetLoudness();
        SetJets(loudness * speedMultiplyer, loudness * lifetimeMultiplyer);
    }

    public void CalcColor()
    {
        var level = (int)MathF.Floor(GetLoudness() * speedMultiplyer);
        ChangeColor(level is >= CalmSpeed and <= HighestLevel ? level - CalmSpeed + 1 : 0);
    }

    public void ChangeColor(int colorIndex)
    {
        if ((uint)colorIndex < (uint)colors.Length) SetSpots(colors[colorIndex]);
    }

    private void FallSilent()
    {
        _measuring?.Stop();
        source!.Stop();
        foreach (var water in waters) water.OrNull()?.Stop();
        SetSpots(Color.Clear);
    }

    private void SetJets(float speed, float lifetime)
    {
        foreach (var water in waters)
        {
            if (water != null) (water.StartSpeed, water.StartLifetime) = (speed, lifetime);
        }
    }

    private void SetSpots(Color color)
    {
        foreach (var spot in spots)
        {
            if (spot == null) continue;

            spot.Color = color;
            if (spot.Get<FlatLightSource>() is not { } light) continue;

            light.color = color;
            light.UpdateLighting(refresh: true);
        }
    }
}
