using Framework.Core;
using Framework.Extensions;
using Framework.Utility;

namespace Content.Common;

/// <summary>Colours a part of the face that its thing is held to, or wipes everything off.</summary>
[SavedLast]
public class MakeUp : DraggableEventSubscriber, IMeantForPeople
{
    /// <summary>What is only carried past a face leaves it alone.</summary>
    private const float SecondsToTouch = 0.25f;

    private const float SecondsPerStroke = 1.2f;

    public Part Colours;

    public Color Color = Color.Red;

    public FrameworkEvent Used = new();

    private float _nextStroke;

    public enum Part
    {
        Lips = 0,
        Cheeks = 1,
        Eyelids = 2,
        Hair = 3,

        /// <summary>The person's own colours come back.</summary>
        Nothing = 4,
    }

    public bool IsMeantFor(Zone place) => FaceAt(place) is not null;

    protected override void OnZoneStay(ZoneEventData zoneEventData, DraggableEventData draggableEventData)
    {
        if (Time.Now - zoneEventData.EnterTime >= SecondsToTouch) Stroke(zoneEventData);
    }

    /// <summary>A quick child lets it go on the face.</summary>
    protected override void OnZoneDrop(ZoneEventData zoneEventData, DraggableEventData draggableEventData) => Stroke(zoneEventData);

    /// <summary>Any socket on a head stands for the face: a hat's as well as the mouth.</summary>
    private static CharacterFace? FaceAt(Zone? zone) =>
        zone.OrNull()?.GetAbove<CharacterBase>()?.Head.OrNull() is { } head && zone!.IsChildOf(head) ? head.GetBelow<CharacterFace>() : null;

    private void Stroke(ZoneEventData over)
    {
        if (Time.Now < _nextStroke || Owner is not { WasDragged: true } thing || FaceAt(over.Zone) is not { } face) return;
        if (!MeansNearest.IsMeant(thing, face.Transform.Position, over.OverlapingColliders ?? [], static area => FaceAt(area.Get<Zone>())?.Transform.Position)) return;

        _nextStroke = Time.Now + SecondsPerStroke;
        switch (Colours)
        {
            case Part.Lips:
                face.SetMouthColor(Color);
                break;
            case Part.Cheeks:
                face.SetCheeksMakeupColor(Color);
                break;
            case Part.Eyelids:
                face.SetEyesMakeupColor(Color);
                break;
            case Part.Hair:
                face.SetHairColor(Color, alsoEyebrows: true);
                break;
            default:
                face.ResetTint();
                face.ResetFaceColors();
                face.SetHairColor(face.visualData.eyebrowsColor, alsoEyebrows: true);
                break;
        }

        Used.Invoke();
    }
}
