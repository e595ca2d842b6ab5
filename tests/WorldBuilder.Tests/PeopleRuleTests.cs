/*
 * Copies Ben out of the real world's resources, breaks one thing about the copy and checks that
 * PeopleRules names just that. The table pairs each complaint with the action that provokes it,
 * and the theory runs through its keys.
 */
using Desktop;
using Framework;
using Framework.Extensions;
using Platform;
using WorldBuilder.Scenes;
using Object = Platform.Object;

namespace WorldBuilder.Tests;

/// <summary>The real Ben, spoiled in one way after the other.</summary>
public sealed class PeopleRuleTests : IDisposable
{
    /// <summary>
    /// The key is both the name of the case and the text the complaint must contain. Two rows rely
    /// on positions: the sound at index 4 is that of Angry, and the first five emotions leave out
    /// Cry.
    /// </summary>
    private static readonly Dictionary<string, Action<CharacterController>> s_spoiled = new()
    {
        ["lacks the socket \"wig\""] = ben => ben.socketData.wig = null,
        ["lacks the part \"Leg Left Lower\""] = ben => ben.Transform.Find("Body/Torso/Leg Left/Leg Left Lower")!.Name = "Shin",
        ["\"outfit\" in its name below its armLeft"] = ben => ben.Transform.Find("Body/Torso/Arm Left/Arm Left Outfit")!.Name = "Sleeve",
        ["lacks the row \"Arm Left\" for sitting"] = ben => ben.characterData!.sittingColliders.Remove("Arm Left"),
        ["lacks a voice for Angry"] = ben => ben.characterData!.emotionsAudio[4] = null,
        ["lacks the emotion Cry"] = ben => FaceOf(ben).emotions = FaceOf(ben).emotions[..5],
        ["has the tag \"ben\""] = ben => Object.Copy(ben.GameObject, ben.Transform.Parent),
        ["\"torso\" lists the layers [Torso Layer], but its pictures are [Torso Layer, Torso Trim]"] = ben => ShirtOf(ben).torso = ShirtOf(ben).torso[..1],
    };

    private readonly Stage _stage = new();

    public static TheoryData<string> Complaints => [.. s_spoiled.Keys];

    public void Dispose() => _stage.Dispose();

    [Theory]
    [MemberData(nameof(Complaints))]
    public void WhatIsWrongWithSomebodyIsNamed(string complaint)
    {
        GameSetup.Apply();
        _stage.Resources.Open(WorldFolder.Find());
        // Whatever lies below the inactive attic counts as inactive too, so FaceOf and ShirtOf
        // have to ask for inactive parts.
        var attic = new GameObject("attic") { IsActive = false };
        var ben = Object.Copy(_stage.Resources.Get<GameObject>("ben")!, attic.Transform).Get<CharacterController>()!;

        s_spoiled[complaint](ben);

        // Single also proves that the rest of Ben is in order: a second complaint would fail the
        // test.
        Assert.Contains(complaint, Assert.Single(new PeopleRules().Check(attic.Scene)).Text);
    }

    private static CharacterFace FaceOf(CharacterBase person) => person.GetBelow<CharacterFace>(includeInactive: true)!;

    private static Outfit ShirtOf(CharacterBase person) => person.GetBelow<Outfit>(includeInactive: true)!;
}
