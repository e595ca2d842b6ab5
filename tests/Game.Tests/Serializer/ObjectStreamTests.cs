/*
 * Saves whole trees of game objects and loads them again, comparing the new objects with the old.
 * Most tests build Wired things with Make, connect them through fields such as next and any, and
 * pass them through Save and Load of SavedThings. That helper also holds what a test looks at
 * afterwards: the database of identifiers, the unlinked objects, the log and whether something was
 * skipped. Tests of appended, removed or partly loaded objects use RuntimePrefab and
 * SerializationTree directly, and those of damage change the saved bytes before loading.
 */
using FastSerializer;
using Framework.Core;
using static Game.Tests.Serializer.SavedThings;

namespace Game.Tests.Serializer;

public sealed class ObjectStreamTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test, so no test sees the objects or
    /// identifiers of another.
    /// </summary>
    private readonly SavedThings _things = new();

    public void Dispose() => _things.Dispose();

    [Fact]
    public void A_room_comes_back_as_it_was_left()
    {
        Wired table = Make("table");
        table.Transform.LocalPosition = new Vector3(1, 2, 3);
        table.Transform.LocalScale = new Vector3(-2, 1, 1);
        Wired cup = Make("cup", table.Transform);
        cup.Transform.LocalPosition = new Vector3(0.5f, 0, 0);
        cup.Transform.LocalRotation = Quaternion.AboutZ(30);
        cup.GameObject.Label = "Kitchen";
        cup.GameObject.Layer = 21;
        cup.GameObject.IsStatic = true;
        Wired hidden = Make("hidden", cup.Transform);
        // The object and its component have separate flags. Both are turned off here, and both are
        // checked after loading.
        hidden.GameObject.SetActive(false);
        hidden.Enabled = false;
        Wired lamp = Make("lamp");
        lamp.GameObject.SetActive(false);

        GameObject?[] roots = _things.Load(_things.Save(table.GameObject, lamp.GameObject));

        Assert.Equal(["table", "lamp"], roots.Select(root => root?.Name));
        Transform place = roots[0]!.Transform;
        Assert.Equal((new Vector3(1, 2, 3), new Vector3(-2, 1, 1)), (place.LocalPosition, place.LocalScale));
        GameObject loadedCup = place.GetChild(0).GameObject;
        Assert.Equal(("cup", "Kitchen", 21, true), (loadedCup.Name, loadedCup.Label, loadedCup.Layer, loadedCup.IsStatic));
        Assert.Equal(new Vector3(0.5f, 0, 0), loadedCup.Transform.LocalPosition);
        Assert.Equal(Quaternion.AboutZ(30), loadedCup.Transform.LocalRotation);
        GameObject loadedHidden = loadedCup.Transform.GetChild(0).GameObject;
        Assert.Equal((false, false), (loadedHidden.IsActive, loadedHidden.Get<Wired>()!.Enabled));
        Assert.Equal([true, false], roots.Select(root => root!.IsActive));
        // Whatever was saved must hang below one of the roots, with nothing left over.
        Assert.Equal(0, _things.Unlinked.GetCount());
        Assert.False(_things.HasSkipped);
    }

    [Fact]
    public void A_shelf_holds_things_where_its_designer_said()
    {
        // Two colliders of one type, with the reference naming the second of them. One that is
        // resolved by type alone would lead to the first.
        const string text = """{ "components": { "BoxCollider2D": {}, "BoxCollider2D#2": {}, "PlacementCollider": { "eventCollider": ".#2" } } }""";
        Stage.Current.Resources.AddTemplate("templates/shelf", WorldNode.Parse(text, "shelf"));
        GameObject shelf = _things.Load(_things.Save(Object.Copy(Stage.Current.Resources.Get<GameObject>("shelf")!)))[0]!;
        Assert.Same(shelf.GetAll<BoxCollider2D>()[1], shelf.Get<PlacementCollider>()!.EventCollider);
    }

    [Fact]
    public void References_lead_to_the_same_objects_again()
    {
        Wired a = Make("a");
        Wired b = Make("b", a.Transform);
        var shared = DataAsset.Create<SharedNote>();
        shared.Name = "prices";
        shared.number = 12;
        // A reference to itself, and one from child to parent below: both form circles that
        // loading has to close with the same objects.
        a.next = a;
        b.next = a;
        // The field any takes different kinds of objects, here a Transform and a GameObject, so
        // the kind must come from what is saved.
        a.any = b.Transform;
        b.any = a.GameObject;
        a.shared = b.shared = shared;

        GameObject root = _things.Load(_things.Save(a.GameObject))[0]!;

        Wired newA = root.Get<Wired>()!;
        Wired newB = root.Transform.GetChild(0).GameObject.Get<Wired>()!;
        Assert.Same(newA, newA.next);
        Assert.Same(newA, newB.next);
        Assert.Same(newB.Transform, newA.any);
        Assert.Same(root, newB.any);
        // Both fields held one asset, so one asset must come back and not two equal copies.
        Assert.Same(newA.shared, newB.shared);
        Assert.Equal(("prices", 12), (newA.shared!.Name, newA.shared.number));
    }

    [Fact]
    public void Gone_and_hidden_things_read_as_none()
    {
        Wired a = Make("a");
        Wired kept = Make("kept", a.Transform);
        Wired destroyed = Make("destroyed", a.Transform);
        Wired leaving = Make("leaving", a.Transform);
        Wired marked = Make("marked", a.Transform);
        marked.GameObject.HideFlags = Object.DoNotSave;
        Object.DestroyNow(destroyed.GameObject);
        // Unlike DestroyNow above, this leaves the object to go later, yet a save in between must
        // already treat it as gone.
        Object.Destroy(leaving.GameObject);
        a.row = [kept, destroyed, leaving, marked, null];
        a.line = [kept, destroyed, leaving, marked, null];

        Wired loaded = _things.Load(_things.Save(a.GameObject))[0]!.Get<Wired>()!;

        // The array keeps its five places with null in the gaps, so positions stay valid. The line
        // below drops the gaps and keeps one entry.
        Assert.Equal(["kept", null, null, null, null], loaded.row!.Select(other => other?.note));
        Assert.Equal(["kept"], loaded.line!.Select(other => other?.note));
        // Only the kept child is loaded; the other three are missing from the tree as well as from
        // the references.
        Assert.Equal(1, loaded.Transform.ChildCount);
    }

    [Fact]
    public void A_moved_thing_leaves_its_old_room_behind()
    {
        Wired room = Make("room");
        Wired bag = Make("bag", room.Transform);
        Wired apple = Make("apple", bag.Transform);
        // Leads out of the tree that is saved, as only the bag is passed to Save. It must read as
        // none and not pull the room into the file.
        apple.next = room;
        bag.next = apple;

        GameObject loaded = _things.Load(_things.Save(bag.GameObject))[0]!;

        Wired newApple = loaded.Get<Wired>()!.next!;
        Assert.Equal("apple", newApple.note);
        Assert.True(newApple.next is null);
        // A second root would mean that the old room had come along.
        Assert.Single(loaded.Scene.Roots);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Templates_and_their_parts_are_those_of_the_room(bool wantsWhole)
    {
        string folder = Directory.CreateTempSubdirectory("roomfolk-templates").FullName;
        // Registers the template and lists it in the room's container, so that the database can
        // name it. It is called by hand below, as the saving side needs this before Save.
        _things.WhenEntered = () =>
        {
            Stage.Current.Resources.AddTemplate("templates/ball", WorldNode.Parse("""{ "components": { "SpriteRenderer": {} } }""", "ball.json"));
            _things.Database.LockDatabaseFile(Path.Combine(folder, "IdentifierManager.bin"));
            var room = DataAsset.Create<ResourcesContainer>();
            room.Entries = [new() { Asset = Ball(), Hash = 5 }];
            _things.Database.LoadContainerDatas(room);
        };
        _things.WhenEntered();
        Wired machine = Make("machine");
        machine.any = wantsWhole ? Ball() : Ball().Get<SpriteRenderer>();
        byte[] file = _things.Save(machine.GameObject);
        // The lock on the database file is given back before loading, and once more afterwards,
        // before the folder is deleted.
        _things.Database.UnlockDatabaseFile();

        Object? any = _things.Load(file)[0]!.Get<Wired>()!.any;

        // The reference must lead to the template itself or its own part, not to a copy made while
        // loading.
        Assert.Same(wantsWhole ? Ball() : Ball().Get<SpriteRenderer>(), any);
        _things.Database.UnlockDatabaseFile();
        Directory.Delete(folder, recursive: true);

        static GameObject Ball() => Stage.Current.Resources.Get<GameObject>("ball")!;
    }

    [Fact]
    public void Things_sent_later_arrive_with_their_parts()
    {
        Wired table = Make("table");
        Wired box = Make("box");
        Wired toy = Make("toy", box.Transform);
        box.next = toy;
        RuntimePrefab.SerializeGameObjects(out SerializationWriter file, _things.Database, [table.GameObject]);
        // Appends a tree behind the counted records of the same writer without a count of its own.
        // The table alone therefore stays the root.
        new SerializationTree(file, _things.Database).WriteObject(box.GameObject, 4, writeObjectCount: false);
        new SerializationTree(file, _things.Database).WriteObject(Make("ball").GameObject, 4, writeObjectCount: false);

        // The buffer may be longer than what was written, so it is cut to Length.
        GameObject?[] roots = _things.Load(file.GetBuffer()[..file.Length]);

        Assert.Equal("table", Assert.Single(roots)!.Name);
        // Appended objects have no place among the roots and are handed over as unlinked, in the
        // order they were written.
        Assert.Equal(["box", "ball"], Unlinked().Select(thing => thing.Name));
        Assert.Equal("toy", Unlinked().First().Get<Wired>()!.next!.note);
    }

    [Fact]
    public void Removed_things_stay_away()
    {
        Wired a = Make("a");
        Wired b = Make("b");
        byte[] file = _things.Save(a.GameObject, b.GameObject);
        // The object and both of its components have identifiers of their own, and all three must
        // go. The -1 in front lies outside the stretch that 1 and 3 mark out.
        int[] identifiers = [-1, .. new Object[] { a.GameObject, a.Transform, a }.Select(part => _things.Database.GetIdentifier(part.InstanceId))];

        // Works on the bytes of the file in place, which is why the second call finds nothing left
        // to remove and the load below sees the change.
        Assert.True(RuntimePrefab.RemoveIdentifiersFromGameObjects(new SerializationReader(file, file.Length), identifiers, 1, 3));
        Assert.False(RuntimePrefab.RemoveIdentifiersFromGameObjects(new SerializationReader(file, file.Length), identifiers, 1, 3));
        // The removed root leaves null in its place, so b keeps its position.
        Assert.Equal([null, "b"], _things.Load(file).Select(root => root?.Name));
        Assert.Equal(0, _things.Unlinked.GetCount());
    }

    [Fact]
    public void Only_the_things_asked_for_are_loaded()
    {
        Wired a = Make("a");
        Wired b = Make("b");
        byte[] file = _things.Save(a.GameObject, b.GameObject);
        int identifier = _things.Database.GetIdentifier(b.GameObject.InstanceId);

        // A fresh database knows nothing from the saving. The results follow the order of the
        // identifiers asked for, with null for 999, which is not in the file.
        GameObject?[] part = RuntimePrefab.DeserializePartGameObjects(
            new SerializationReader(file, file.Length), new RuntimeAssetDatabase(), out var records, [identifier, 999]);

        Assert.Equal("b", part[0]!.Get<Wired>()!.note);
        Assert.Null(part[1]);
        int count = records.GetValues(out ObjectDeserializeData[] all);
        // The three are b's object, Transform and Wired; the records of a stay unread. Take cuts
        // the array to the entries in use.
        Assert.Equal(3, all.Take(count).Count(record => record.WasDeserializedAndNotNull));
    }

    [Fact]
    public void Hooks_run_when_everything_is_read_parents_first()
    {
        Wired parent = Make("parent");
        Wired child = Make("child", parent.Transform);
        Wired other = Make("other");
        parent.next = other;
        child.next = parent;

        GameObject?[] roots = _things.Load(_things.Save(parent.GameObject, other.GameObject));

        // The entry carries the name of the thing in next. Other is saved behind parent, so its
        // name can only be there if the hook waited until the later records were read.
        Assert.Equal(["created other"], roots[0]!.Get<Wired>()!.calls);
        Assert.Equal(["created parent"], roots[0]!.Transform.GetChild(0).GameObject.Get<Wired>()!.calls);
    }

    /// <summary>On a small stack, where following every reference at once would end the program.</summary>
    [Fact]
    public void A_long_chain_of_wired_things_loads()
    {
        int length = 0;
        var thread = new Thread(
            () =>
            {
                using var things = new SavedThings();
                Wired[] chain = Enumerable.Range(0, 5000).Select(i => Make($"{i}")).ToArray();
                for (int i = 1; i < chain.Length; i++)
                {
                    // Each link refers to the next, so a loader that followed references by
                    // recursion would go 5000 calls deep on 256 KiB of stack.
                    chain[i - 1].next = chain[i];
                }

                GameObject?[] roots = things.Load(things.Save(Array.ConvertAll(chain, link => link.GameObject)));
                for (Wired? link = roots[0]!.Get<Wired>(); link is not null; link = link.next)
                {
                    length++;
                }
            },
            maxStackSize: 256 * 1024);
        thread.Start();
        // The length may be read only once the thread has finished.
        thread.Join();

        // Any link that was lost would end the walk early and give a smaller number.
        Assert.Equal(5000, length);
    }

    [Fact]
    public void A_deep_tree_keeps_its_places()
    {
        Transform? place = null;
        for (int i = 0; i < 300; i++)
        {
            // The first round has no parent and makes the root; each further one hangs below the
            // last.
            place = Make($"{i}", place).Transform;
            place.LocalPosition = new Vector3(i, 1, 0);
        }

        Transform at = _things.Load(_things.Save(place!.Root.GameObject))[0]!.Transform;
        for (int i = 0; i < 300; i++)
        {
            Assert.Equal(($"{i}", new Vector3(i, 1, 0)), (at.Name, at.LocalPosition));
            // The innermost object has no child to go down to.
            if (i < 299) at = at.GetChild(0);
        }
    }

    [Fact]
    public void One_damaged_object_does_not_take_the_others_along()
    {
        Wired a = Make("a");
        Wired b = Make("b");
        a.note = "marker";
        byte[] file = _things.Save(a.GameObject, b.GameObject);
        int text = file.AsSpan().IndexOf("marker"u8);
        // The four bytes before a text are its length. The largest int claims far more than the
        // file holds, so reading this one component must fail.
        BitConverter.TryWriteBytes(file.AsSpan(text - 4), int.MaxValue);

        var told = Complaints.Expect("a (Wired) could be read only in part");
        GameObject?[] roots = _things.Load(file);

        // The object a is still there although its component was read only in part, and b behind
        // it is whole.
        Assert.Equal(["a", "b"], roots.Select(root => root?.Name));
        Assert.Equal("b", roots[1]!.Get<Wired>()!.note);
        Assert.True(_things.HasSkipped);
        Assert.Single(told);
    }

    [Fact]
    public void A_broken_length_spoils_the_file_only_among_the_counted_records()
    {
        RuntimePrefab.SerializeGameObjects(out SerializationWriter file, _things.Database, [Make("table").GameObject]);
        // Marks where the counted records end, so it must be taken before the ball is appended.
        int end = file.Length;
        new SerializationTree(file, _things.Database).WriteObject(Make("ball").GameObject, 4, writeObjectCount: false);

        // Keeps 9 bytes of the appended part: the table loads and only the ball is lost. The next
        // cut takes 9 bytes from the counted records, which makes the whole load fail.
        byte[] cutBehind = file.GetBuffer()[..(end + 9)];
        byte[] cutWithin = file.GetBuffer()[..(end - 9)];

        Complaints.Expect("The objects appended behind record 3 are lost");
        Assert.Equal("table", _things.Load(cutBehind)[0]!.Name);
        Assert.True(_things.HasSkipped);
        Assert.Throws<DamagedDataException>(() => _things.Load(cutWithin));
    }

    [Fact]
    public void Records_of_a_forgotten_type_are_counted_and_skipped()
    {
        byte[] file = _things.Save(Make("a").GameObject, Make("b").GameObject);
        byte[] typeId = BitConverter.GetBytes(typeof(Wired).GetTypeID());
        // Changing one byte at each place gives the records a number other than that of Wired. A
        // changed place no longer matches, so the search ends.
        for (int at; (at = file.AsSpan().IndexOf(typeId)) >= 0;)
        {
            file[at] ^= 0xFF;
        }

        GameObject?[] roots = _things.Load(file);

        // Only the Transform is left on each object.
        Assert.All(roots, root => Assert.Single(root!.Components));
        Assert.EndsWith("not found, skipping 2 objects !", Assert.Single(_things.Logged));
    }

    /// <summary>
    /// The buffer can be longer than its contents, so the count limits what is returned.
    /// </summary>
    private IEnumerable<GameObject> Unlinked() => _things.Unlinked.GetBuffer().Take(_things.Unlinked.GetCount());
}
