namespace Platform;

/// <summary>
/// All pairs that touch or overlap. A pair stays here until its shapes have really moved apart or one is switched off;
/// what the stepping library makes of it meanwhile (held, ignored or rebuilt bodies) does not matter.
/// </summary>
internal sealed class TouchTable
{
    private readonly HashSet<ulong> _keys = [];
    private readonly List<Pair> _pairs = [];
    private readonly List<Pair> _begun = [];
    private readonly List<Pair> _ended = [];

    public ReadOnlySpan<Pair> Pairs => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_pairs);

    /// <summary>The same for both orders.</summary>
    public static ulong KeyOf(Collider2D a, Collider2D b)
    {
        uint first = (uint)a.InstanceId, second = (uint)b.InstanceId;
        return first < second ? (ulong)first << 32 | second : (ulong)second << 32 | first;
    }

    public bool Contains(Collider2D a, Collider2D b) => _keys.Contains(KeyOf(a, b));

    /// <summary>Has the pair reported; one that is known already is only reported again.</summary>
    public void Begin(in Pair pair)
    {
        if (_keys.Add(KeyOf(pair.A, pair.B))) _pairs.Add(pair);
        else if (IsBegun(pair)) return;

        _begun.Add(pair);
    }

    /// <summary>Finds the pairs that have come apart.</summary>
    public void Review()
    {
        var kept = 0;
        var pairs = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_pairs);
        for (var i = 0; i < pairs.Length; i++)
        {
            if (pairs[i].IsOver())
            {
                _keys.Remove(KeyOf(pairs[i].A, pairs[i].B));
                _ended.Add(pairs[i]);
            }
            else
            {
                pairs[kept++] = pairs[i];
            }
        }

        _pairs.RemoveRange(kept, pairs.Length - kept);
    }

    /// <summary>Tells everybody. Ends come first, so that a thing sliding from one floor to the next ends up lying.</summary>
    public void Report()
    {
        // Listeners may do anything but step the world, so the lists stand still.
        foreach (var pair in _ended) pair.Tell(hasBegun: false);
        foreach (var pair in _begun) pair.Tell(hasBegun: true);

        _ended.Clear();
        _begun.Clear();
    }

    public void GetPartners(Collider2D collider, List<Collider2D> found)
    {
        foreach (ref readonly var pair in Pairs)
        {
            if (ReferenceEquals(pair.A, collider)) found.Add(pair.B);
            else if (ReferenceEquals(pair.B, collider)) found.Add(pair.A);
        }
    }

    /// <summary>Colliders of several shapes touch several times in one step.</summary>
    private bool IsBegun(in Pair pair)
    {
        var key = KeyOf(pair.A, pair.B);
        foreach (var other in _begun)
        {
            if (KeyOf(other.A, other.B) == key) return true;
        }

        return false;
    }

    public struct Pair(Collider2D a, Collider2D b, bool isTrigger)
    {
        public readonly Collider2D A = a;
        public readonly Collider2D B = b;
        public readonly bool IsTrigger = isTrigger;
        public Vector2 Point;
        public Vector2 Normal;
        public Vector2 Velocity;
        private int _stampA;
        private int _stampB;

        public bool IsOver()
        {
            if (!A.IsOnStage || !B.IsOnStage || (A.IsTrigger || B.IsTrigger) != IsTrigger) return true;

            A.Place();
            B.Place();
            if (A.PlaceStamp == _stampA && B.PlaceStamp == _stampB) return false;

            (_stampA, _stampB) = (A.PlaceStamp, B.PlaceStamp);
            return !Shapes.AreWithin(A.Outline, B.Outline, PhysicsWorld.Reach);
        }

        public readonly void Tell(bool hasBegun)
        {
            if (IsTrigger)
            {
                var hook = hasBegun ? HookFlags.TriggerEntered : HookFlags.TriggerLeft;
                Tell(A, hook, new Contact(B, A, default, default, default));
                Tell(B, hook, new Contact(A, B, default, default, default));
            }
            else
            {
                var hook = hasBegun ? HookFlags.ContactBegan : HookFlags.ContactEnded;
                Tell(A, hook, new Contact(B, A, Point, Normal, Velocity));
                Tell(B, hook, new Contact(A, B, Point, -Normal, -Velocity));
            }
        }

        private static void Tell(Collider2D collider, HookFlags hook, in Contact contact)
        {
            if (collider.IsDestroyed) return;

            var body = collider.Body;
            Tell(collider.GameObject, hook, contact);
            if (body is { IsDestroyed: false } && !collider.IsDestroyed && !ReferenceEquals(body.GameObject, collider.GameObject)) Tell(body.GameObject, hook, contact);
        }

        private static void Tell(GameObject thing, HookFlags hook, in Contact contact)
        {
            using var heard = PooledList<Component>.Rent();
            for (var i = 0; i < thing.Components.Count; i++)
            {
                var component = thing.Components[i];
                if ((component.Hooks & hook) != 0 && component.WasCreated) heard.Items.Add(component);
            }

            foreach (var component in heard.Items)
            {
                // An earlier listener may have destroyed either side. Nobody meets what is gone; they only part from it.
                if (contact.Collider!.IsDestroyed && hook is (HookFlags.ContactBegan or HookFlags.TriggerEntered)) return;
                if (!component.IsDestroyed) Call(component, hook, contact);
            }
        }

        private static void Call(Component component, HookFlags hook, in Contact contact)
        {
            try
            {
                switch (hook)
                {
                    case HookFlags.ContactBegan:
                        component.WhenContactBegan(contact);
                        break;
                    case HookFlags.ContactEnded:
                        component.WhenContactEnded(contact);
                        break;
                    case HookFlags.TriggerEntered:
                        component.WhenTriggerEntered(contact.Collider!);
                        break;
                    default:
                        component.WhenTriggerLeft(contact.Collider!);
                        break;
                }
            }
            catch (Exception error)
            {
                Log.Error(error, component);
            }
        }
    }
}
