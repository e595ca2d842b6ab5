/*
 * Checks how CharacterData applies its pose tables to named parts and sorts people into drawer
 * categories, and how CharacterHair shades its layers. xUnit builds the class anew for each case,
 * so the stage and the data asset are not shared between cases.
 */
using Framework.Extensions;
using Framework.Utility;

namespace Game.Tests.Characters;

public sealed class CharacterDataTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly CharacterData _data = DataAsset.Create<CharacterData>();

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// The black list shuts parts out, and a white list lets in only those it names. With "Head" on
    /// the white list the head moves to 1 but the hand keeps radius 0; with "Head" on both lists
    /// neither changes. Only the sitting tables are filled, so the other poses leave both parts
    /// alone.
    /// </summary>
    [Theory]
    [InlineData(CharacterState.Sitting, null, null, 1, 3)]
    [InlineData(CharacterState.Sitting, "Head", null, 0, 3)]
    [InlineData(CharacterState.Sitting, null, "Head", 1, 0)]
    [InlineData(CharacterState.Sitting, "Head", "Head", 0, 0)]
    [InlineData(CharacterState.Standing, null, null, 0, 0)]
    [InlineData(CharacterState.Sleeping, null, null, 0, 0)]
    public void APoseMovesThePartsThatPassItsLists(CharacterState state, string? black, string? white, float headX, float handRadius)
    {
        var (head, hand) = (new GameObject().Transform, new GameObject().Add<CircleCollider2D>());
        hand.Radius = 0;
        _data.sittingPositions["Head"] = new() { position = new Vector2(1, 0) };
        // The head has no collider, so this entry must not move it: the expected x is 1, from the
        // position table, and not 2.
        _data.sittingColliders["Head"] = new() { position = new Vector2(2, 0) };
        // A circle takes its radius from the x of the size, here 3.
        _data.sittingColliders["Hand"] = new() { size = new Vector2(3, 4) };

        // A copy has only the stored form of the tables to go by.
        Platform.Object.Copy(_data).Load(new() { ["C Head"] = head, ["C Hand"] = hand.Transform }, state, black is null ? null : [black], white is null ? null : [white]);

        Assert.Equal(headX, head.GetLocalXPosition());
        Assert.Equal(handRadius, hand.Radius, 0.01f);
    }

    [Theory]
    [InlineData(CharacterGender.Female, CharacterAge.Child, 5)]
    [InlineData(CharacterGender.Male, CharacterAge.Teen, 2)]
    [InlineData(CharacterGender.Female, CharacterAge.Baby, 6)]
    [InlineData((CharacterGender)7, CharacterAge.Adult, -1)]
    public void TheDrawerListsPeopleByAgeAndGender(CharacterGender gender, CharacterAge age, int category)
    {
        (_data.gender, _data.age) = (gender, age);
        // The complaint has to be announced before the call that causes it. Only the undefined
        // gender 7 leads here.
        if (category < 0) Complaints.Expect("can not set category for character");
        Assert.Equal(category, _data.GetMenuCategory());
    }

    [Fact]
    public void HairThatIsAlreadyWhiteStillShines()
    {
        var hair = new GameObject().Add<CharacterHair>();
        (hair.back, hair.shine) = (new GameObject().Add<SpriteRenderer>(), new GameObject().Add<SpriteRenderer>());

        hair.SetColor(Color.White, 0);
        // The back is the given colour less 0.225, so white gives 0.775 and black -0.225. Nothing
        // is clamped, which lets the shine go above 1 and stay brighter than white hair.
        Assert.Equal("(1.31, 1.31, 1.31, 1.16) (0.775, 0.775, 0.775, 1)", $"{hair.shine.Color} {hair.back.Color}");
        hair.SetColor(Color.Black, 0);
        Assert.Equal("(0.16, 0.16, 0.16, 1.01) (-0.225, -0.225, -0.225, 1)", $"{hair.shine.Color} {hair.back.Color}");
    }
}
