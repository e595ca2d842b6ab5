/*
 * Object.Copy is given small trees of objects, and the tests check what the copy shares with its
 * original and what it has for itself. References to things inside the copied tree must lead to
 * their counterparts, while those to outside objects and assets stay as they are. Hooks come into
 * it twice: WhenCreated has to find the finished copy, and store hooks carry over data that is not
 * stored directly.
 */
namespace Platform.Tests.Content;

public sealed class CopyTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void A_copy_has_all_below_it_and_points_to_its_own_parts()
    {
        var outside = new GameObject("outside");
        var asset = DataAsset.Create<Recipe>();
        var pot = new GameObject("pot") { Layer = 3, Label = "Kitchen" };
        var lid = new GameObject("lid", pot.Transform) { IsActive = false };
        lid.Transform.LocalPosition = new Vector3(0, 1, 0);
        lid.Transform.LocalScale = new Vector3(-1, 1, 1);
        var cook = pot.Add<Cook>();
        cook.Lid = lid;
        cook.Back = lid.Add<Back>();
        cook.Back.Owner = cook;
        cook.Outside = outside;
        cook.Recipes.Add(asset);
        cook.Steps = [new Step { Target = lid.Transform, Times = [1, 2] }];
        cook.Amount = 4;
        // This also raises Visits to 1, so the 0 in the copy below shows that a field marked
        // NotSaved is left out.
        cook.SetSecret(7);
        cook.Enabled = false;

        // Copying a component copies its whole object with all below it, and returns the
        // component's counterpart.
        var copy = Object.Copy(cook);

        Assert.Equal("pot(Clone)", copy.Name);
        Assert.NotSame(pot, copy.GameObject);
        Assert.Equal((3, "Kitchen"), (copy.GameObject.Layer, copy.GameObject.Label));
        var newLid = copy.Transform.GetChild(0).GameObject;
        Assert.Equal("lid", newLid.Name);
        Assert.False(newLid.IsActive);
        Assert.Equal(lid.Transform.LocalPosition, newLid.Transform.LocalPosition);
        Assert.Equal(lid.Transform.LocalScale, newLid.Transform.LocalScale);
        Assert.Same(newLid, copy.Lid);
        Assert.Same(copy, copy.Back!.Owner);
        // The object is not below the pot, so there is no counterpart and the copy points to the
        // same one.
        Assert.Same(outside, copy.Outside);
        Assert.Same(asset, copy.Recipes.Single());
        Assert.Same(newLid.Transform, copy.Steps[0].Target);
        // Plain arrays are duplicated, so changing the times of one leaves the other alone.
        Assert.NotSame(cook.Steps[0].Times, copy.Steps[0].Times);
        Assert.Equal([1, 2], copy.Steps[0].Times);
        Assert.Equal((4, 7, false), (copy.Amount, copy.Secret, copy.Enabled));
        Assert.Equal(0, copy.Visits);
    }

    [Fact]
    public void Hooks_of_a_copy_run_once_everything_has_been_taken_over()
    {
        var pot = new GameObject("pot");
        var lid = new GameObject("lid", pot.Transform);
        // The witness sits on the child and looks up at its parent, so its hook sees 5 only if
        // values and references were in place throughout the tree before any hook ran.
        lid.Add<Witness>().Watched = pot.Add<Cook>();
        pot.Get<Cook>()!.Amount = 5;

        var copy = Object.Copy(pot).GetBelow<Witness>()!;

        Assert.Equal(5, copy.SeenWhenCreated);
    }

    [Fact]
    public void Copies_stand_where_they_are_wanted()
    {
        var table = new GameObject("table");
        table.Transform.Position = new Vector3(10, 0, 0);
        var cup = new GameObject("cup");
        cup.Transform.Position = new Vector3(1, 2, 0);
        var room = _stage.Scenes.Create("room");

        // Under a parent the cup keeps its local place: 10 + 1 = 11.
        Assert.Equal(new Vector3(11, 2, 0), Object.Copy(cup, table.Transform).Transform.Position);
        // A position given to Copy is meant in the world, so the table's 10 is not added.
        Assert.Equal(new Vector3(5, 5, 0), Object.Copy(cup, new Vector3(5, 5, 0), Quaternion.Identity, table.Transform).Transform.Position);
        Assert.Same(room, Object.Copy(cup, room).Scene);
    }

    [Fact]
    public void Store_hooks_stand_around_every_record()
    {
        var original = new GameObject("box").Add<Keeper>();
        // The dictionary itself is not stored; the word reaches the copy through the two arrays of
        // WordMap.
        original.Map.Words["one"] = 1;

        var copy = Object.Copy(original);

        Assert.Equal(1, copy.Map.Words["one"]);
        Assert.NotSame(original.Map.Words, copy.Map.Words);
    }

    public class Recipe : DataAsset;

    [Serializable]
    public class Step
    {
        public Transform? Target;
        public int[] Times = [];
    }

    public class Cook : Behaviour
    {
        public GameObject? Lid;
        public Back? Back;
        public GameObject? Outside;
        public List<Recipe> Recipes = [];
        public Step[] Steps = [];
        public int Amount;
        [NotSaved] public int Visits = 0;
        /// <summary>
        /// A private field is taken over because of this mark.
        /// </summary>
        [Saved] private int _secret;

        public int Secret => _secret;

        public void SetSecret(int secret)
        {
            _secret = secret;
            Visits++;
        }
    }

    public class Back : Component
    {
        public Cook? Owner;
    }

    public class Witness : Component
    {
        public Cook? Watched;
        /// <summary>
        /// Not stored, so the number in a copy can only come from the copy's own hook.
        /// </summary>
        [NotSaved] public int SeenWhenCreated;

        protected override void WhenCreated() => SeenWhenCreated = Watched is null ? 0 : Watched.Amount;
    }

    public class Keeper : Component
    {
        public WordMap Map = new();
    }

    /// <summary>Keeps its words in arrays while it is stored.</summary>
    [Serializable]
    public class WordMap : IStoreHooks
    {
        public readonly Dictionary<string, int> Words = [];
        [Saved] private string[]? _keys;
        [Saved] private int[]? _values;

        /// <summary>
        /// Keys and Values of a dictionary list their entries in the same order, so equal indexes
        /// belong together: "one" at 0 goes with 1 at 0.
        /// </summary>
        public void OnBeforeSerialize() => (_keys, _values) = ([.. Words.Keys], [.. Words.Values]);

        /// <summary>
        /// Needs the arrays filled beforehand, by OnBeforeSerialize or from a record. The keys are
        /// dropped afterwards, so each call needs them filled anew.
        /// </summary>
        public void OnAfterDeserialize()
        {
            for (var i = 0; i < _keys!.Length; i++) Words[_keys[i]] = _values![i];
            _keys = null;
        }
    }
}
