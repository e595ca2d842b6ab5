/*
 * Remembers one touch between two colliders, finds out when it is over, and tells the components
 * on both sides of its start and end. TouchTable stores the pairs, asks IsOver in Review and calls
 * Tell in Report. Word goes to each collider's object, then to its body's object if that is
 * another one, and there to the created components whose Hooks ask for it. IsOver writes the
 * stamps, so it must be called on the stored pair itself; on a copy they would be lost.
 */
namespace Platform;

/// <summary>Two colliders in touch, or one inside the other when one of them is a trigger.</summary>
internal struct TouchPair(Collider2D a, Collider2D b, bool isTrigger)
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
        // A collider that becomes or stops being a trigger ends the pair too, and the end is still
        // told as the kind that began.
        if (!A.IsOnStage || !B.IsOnStage || (A.IsTrigger || B.IsTrigger) != IsTrigger) return true;

        A.Place();
        B.Place();
        // With both stamps unchanged the last answer holds: still touching, since TouchTable drops
        // a pair at the first true.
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
            // B gets the mirrored view: a Normal of (0, 1) for A is (0, -1) here.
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
        // Gathered before the first call, because a listener may add or remove components while
        // the list is being walked.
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
            // One listener that throws does not keep the others from hearing.
            Log.Error(error, component);
        }
    }
}
