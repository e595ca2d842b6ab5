using Framework.Extensions;

namespace Framework.Core.Managers;

/// <summary>The fish tails there are. Each is known by the name of its template.</summary>
public class OrlanneManagerData : DataAsset
{
    /// <summary>In place of the wearer's own. Without any, nobody lands and bobs again.</summary>
    public float underwaterGravity;

    public CharacterFishTail[] normalFishTails = [];
    public CharacterFishTail[] babyFishTails = [];

    // Nothing reads these three, but stored catalogues have them.
    public float hoverDuration = 2;
    public AnimationCurve positionCurve = AnimationCurve.EaseInOut(0, 0, 1, 1);
    public AnimationCurve rotationCurve = AnimationCurve.EaseInOut(0, 0, 0, 0);
}
