/*
 * Dresses one person in pairs of things and has a TouchMap compare, over the area around them,
 * what a finger gets with what it points at. Wear puts each thing into the first socket that takes
 * it. Both are destroyed at once after each look, so the next pair starts on a bare person. All
 * differences are gathered and reported together at the end.
 */
using Framework.Core.Sockets;
using Framework.Extensions;
using Game.Tests.Content;

namespace Game.Tests.Characters;

public sealed class WornThingsTests : PeoplePlay
{
    private static readonly string[][] s_clothes =
    [
        ["sun-hat", "cap", "woolly-hat", "chef-hat", "party-hat", "pirate-hat", "cat-ears", "rabbit-ears", "crown", "tall-hat"],
        ["clown-wig", "mermaid-wig", "powdered-wig", "headscarf"], ["glasses", "moustache", "clown-nose"], ["cape", "wings", "warm-scarf"],
    ];

    /// <summary>Whatever somebody wears is taken where it shows: all hats with all wigs, and each thing with one of every other kind.</summary>
    [Theory]
    [InlineData("hugo", null)]
    [InlineData("mia", null)]
    [InlineData("mannequin", null)]
    [InlineData("hugo", "chair")]
    [InlineData("mia", "bed")]
    public void A_finger_gets_what_it_points_at(string who, string? furniture)
    {
        var person = Bring(who, 0, name: "somebody");
        if (furniture is not null) Bring(furniture, 0, up: 1.4f).GetAllBelow<Socket>().Find(place => place.CanHold(person))!.HoldMe(person);

        var differences = new List<string>();
        for (var i = 0; i < s_clothes.Length; i++)
        {
            foreach (var first in s_clothes[i])
            {
                // Only later kinds are combined, so no pair comes twice. A hat meets all 4 wigs,
                // then glasses and cape, which makes 60 pairs for 10 hats. Wigs add 8 and face
                // things 3, so there are 71.
                foreach (var second in s_clothes[(i + 1)..].SelectMany(kind => i == 0 && kind == s_clothes[1] ? kind : kind[..1]))
                {
                    GameObject[] worn = [Wear(person, first), Wear(person, second)];
                    var middle = person.Transform.Position;
                    differences.AddRange(new TouchMap(new Rect(middle.x - 2, middle.y - 1, 4, 5)).Describe().Select(line => $"{first}, {second}: {line}"));
                    foreach (var item in worn) Platform.Object.DestroyNow(item);
                }
            }
        }

        Assert.True(differences.Count == 0, string.Join('\n', differences));
    }

    private GameObject Wear(GameObject person, string template)
    {
        var item = Bring(template, 0, up: 4);
        var body = person.Get<CharacterBase>()!.socketData;
        // First throws if none of the four sockets can hold the thing.
        new[] { body.hat, body.wig, body.face, body.neck }.First(socket => socket!.CanHold(item))!.HoldMe(item);
        return item;
    }
}
