/*
 * Gives a Rigidbody2D on the target or below it one or more pushes. Execute goes through modules
 * in array order by ExecuteModule, which can also be called alone; each entry draws its own value,
 * acts on the body and then raises its events. isOn stays as it is, and Revert only logs an error.
 */
using Framework.Utility;

namespace Framework.Actions;

/// <summary>Pushes, turns or throws a body, always a little differently if designers like.</summary>
public sealed class ActionPhysics2D : ActionBase
{
    /// <summary>
    /// Order counts: SetVelocity with (0, 2) and then AddVelocity with (1, 0) leaves (1, 2); the
    /// other way round leaves (0, 2).
    /// </summary>
    public Module[] modules = [];

    private Rigidbody2D? rb;

    public override void Execute()
    {
        for (var i = 0; i < modules.Length; i++) ExecuteModule(i);
    }

    public override void Revert() => Log.Error("Revert doesn't do anything in " + GetType().Name, this);

    /// <summary>Carries out a single entry.</summary>
    public void ExecuteModule(int index)
    {
        if (!AcceptsCommand() || !FindBody() || index < 0 || index >= modules.Length || !modules[index].enabled) return;

        var module = modules[index];
        var value = module.DrawValue();
        // The body stays Dynamic afterwards; nothing here puts its former type back.
        rb!.Type = BodyType.Dynamic;
        switch (module.type)
        {
            case Module.Type.AddForce:
                rb.AddForce(value, module.mode);
                break;
            case Module.Type.AddTorque:
                // Torque is a single number, so x is used and the drawn y is ignored.
                rb.AddTorque(value.x, module.mode);
                break;
            case Module.Type.AddVelocity:
                rb.Velocity += value;
                break;
            case Module.Type.SetVelocity:
                rb.Velocity = value;
                break;
            default:
                return;
        }

        module.events?.Invoke();
    }

    /// <summary>The target may have changed since the last push.</summary>
    private bool FindBody()
    {
        if (target == null) target = Transform;
        // A body on the target itself is kept; one found further down fails this test and is
        // looked up again at each push.
        if (rb == null || rb.Transform != target) rb = target.GetBelow<Rigidbody2D>();
        if (rb != null) return true;

        Log.Error($"No Rigidbody2D found on {target.Name} on on its children.", this);
        StandDown();
        return false;
    }

    /// <summary>One push, drawn from a range.</summary>
    [Serializable]
    public class Module
    {
        public Type type;
        public bool enabled = true;
        public ForceMode mode;
        public Vector2 value1;
        public Vector2 value2;

        /// <summary>Goes left as often as right.</summary>
        public bool randomXDirection;

        /// <summary>Goes down as often as up.</summary>
        public bool randomYDirection;

        public FrameworkEvent events = new();

        public enum Type
        {
            AddForce = 0,
            AddTorque = 1,
            AddVelocity = 2,
            SetVelocity = 3,
        }

        /// <summary>
        /// The axes are drawn apart. With x from 1 to 3, a draw of 2.5 may become -2.5 if
        /// randomXDirection is set, whatever y does.
        /// </summary>
        internal Vector2 DrawValue() => new(
            Draw(value1.x, value2.x, randomXDirection),
            Draw(value1.y, value2.y, randomYDirection));

        private static float Draw(float from, float to, bool anyDirection)
        {
            var value = Dice.Shared.Float(from, to);
            return anyDirection && Dice.Shared.Bool() ? -value : value;
        }
    }
}
