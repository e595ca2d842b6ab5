/*
 * Saves a room, spoils its bytes at random and loads it again, to show that damage ends in a
 * loaded room or a DamagedDataException and in nothing else. MakeRoom builds the scene,
 * SavedThings saves and loads it, and Damage makes a new spoiled copy for each case. Each load is
 * also held to a limit of memory. A second test sends an undamaged room the same way, so that
 * losses in the first can be put down to the damage.
 */
using FastSerializer;
using static Game.Tests.Serializer.SavedThings;

namespace Game.Tests.Serializer;

/// <summary>Files as a full disk, a dying card or a careless program leaves them.</summary>
public sealed class DamagedFileTests : IDisposable
{
    /// <summary>Memory that a load may take, per byte of the file.</summary>
    private const int AllowedPerByte = 64;

    private readonly SavedThings _things = new();

    public void Dispose() => _things.Dispose();

    /// <summary>
    /// Things in the room, number of damaged copies, and how many of these must at least come back
    /// with an object. The small room gets many cases and the large one few.
    /// </summary>
    [Theory]
    [InlineData(100, 3000, 600)]
    [InlineData(3500, 20, 1)]
    public void No_damage_stops_the_game_or_fills_the_memory(int things, int cases, int survivors)
    {
        // Half a thing complains of whatever it lacks.
        Complaints.Expect("");
        byte[] file = _things.Save(MakeRoom(things));
        // The fixed seed makes the case number in a failure message enough to find the same damage
        // again.
        var random = new Random(20);
        int whole = 0;
        for (int i = 0; i < cases; i++)
        {
            byte[] damaged = Damage(file, random);
            // Counts all that this thread allocates, even what is freed again. It is read after
            // Damage, so that the copying there does not count.
            long before = GC.GetAllocatedBytesForCurrentThread();
            try
            {
                GameObject?[] roots = _things.Load(damaged);
                // A frame is run as well, because a half-loaded object may fail only when it is
                // updated. Any exception but the one caught below fails the test.
                Stage.Current.RunFrame(0.1f);
                whole += roots.Any(root => root != null) ? 1 : 0;
            }
            catch (DamagedDataException)
            {
                // The room's loader sets such a file aside and loads the designed room.
            }

            long allocated = GC.GetAllocatedBytesForCurrentThread() - before;
            // Files under 65536 bytes are treated as that long, which allows them 64 * 65536 =
            // 4194304 bytes. Otherwise a tiny remnant would fail on fixed costs.
            Assert.True(allocated < AllowedPerByte * (long)Math.Max(damaged.Length, 1 << 16), $"Case {i} took {allocated} bytes");
        }

        // Damage that leaves the lengths whole costs single objects, not the room.
        Assert.InRange(whole, survivors, cases);
    }

    [Fact]
    public void An_undamaged_room_with_one_of_everything_comes_back_whole()
    {
        GameObject[] room = MakeRoom(1);
        // Names and component types of the roots are compared, in order; the values in them are
        // not.
        string[] parts = Parts(room);

        string[] loaded = Parts(_things.Load(_things.Save(room)));

        Assert.Equal(parts, loaded);
        Assert.Empty(_things.Logged);
        Assert.False(_things.HasSkipped);

        static string[] Parts(GameObject?[] roots) =>
            [.. roots.Select(root => $"{root!.Name}: {string.Join(", ", root.Components.Select(part => part.GetType().Name))}")];
    }

    private static GameObject[] MakeRoom(int things)
    {
        var random = new Random(1);
        Wired[] all = Enumerable.Range(0, things).Select(i => Make($"thing {i}")).ToArray();
        foreach (Wired wired in all)
        {
            // Links are drawn at random and may form rings or point at the thing itself. The null
            // in the row makes sure that an empty link is saved too.
            wired.next = all[random.Next(all.Length)];
            wired.any = all[random.Next(all.Length)].GameObject;
            wired.row = [wired.next, null];
            wired.line = [wired.next];
            int parent = random.Next(all.Length);
            // A thing is not put under its own descendant, which would close the tree into a ring.
            // Such a thing just keeps the parent it has.
            if (!all[parent].Transform.IsChildOf(wired.Transform)) wired.Transform.SetParent(all[parent].Transform);
        }

        // One of every component there is, so that each reader meets damage. They sleep: their hooks are not at stake here.
        foreach (Type kind in new[] { typeof(Component), typeof(SerializationTree) }.SelectMany(known => known.Assembly.GetExportedTypes()))
        {
            bool canBeAdded = kind.IsSubclassOf(typeof(Component)) && !kind.IsAbstract && kind.GetConstructor([]) is not null;
            // IsLeftOut climbs from the type through its bases. SavedAttribute ends the climb with
            // false, NotSavedAttribute with true, and a type without any mark is kept.
            if (!canBeAdded || IsLeftOut(kind)) continue;

            var thing = new GameObject(kind.Name);
            // Comes before Add, so that the component never sits on an active object.
            thing.SetActive(false);
            thing.Add(kind);
        }

        // Only roots are handed over; things that got a parent are reached through it.
        return Stage.Current.Scenes.Active.Roots.Select(root => root.GameObject).ToArray();
    }

    /// <summary>The nearest mark counts.</summary>
    private static bool IsLeftOut(Type? kind) =>
        kind is not null && !kind.IsDefined(typeof(SavedAttribute), inherit: false) && (kind.IsDefined(typeof(NotSavedAttribute), inherit: false) || IsLeftOut(kind.BaseType));

    private static byte[] Damage(byte[] file, Random random)
    {
        var bytes = new List<byte>(file);
        // One to three injuries, fewer if a cut leaves no bytes to choose from.
        for (int times = random.Next(1, 4); times > 0 && bytes.Count > 0; times--)
        {
            int at = random.Next(bytes.Count);
            // At most 63 bytes, and never past the end.
            int length = Math.Min(random.Next(1, 64), bytes.Count - at);
            switch (random.Next(4))
            {
                case 0:
                    // Flips a single bit: with 1 << 3 the byte 0x41 becomes 0x49.
                    bytes[at] ^= (byte)(1 << random.Next(8));
                    break;
                case 1:
                    bytes[at] = (byte)random.Next(256);
                    break;
                case 2:
                    // Repeats a stretch, which shifts all that follows. GetRange copies it first,
                    // so the list is not read while it grows.
                    bytes.InsertRange(at, bytes.GetRange(at, length));
                    break;
                default:
                    // One removal in four cuts off the whole rest, as a full disk would; the
                    // others take out a short stretch.
                    bytes.RemoveRange(at, random.Next(4) == 0 ? bytes.Count - at : length);
                    break;
            }
        }

        return bytes.ToArray();
    }
}
