using Framework.Core.Managers;
using Framework.Utility;

namespace Framework.Extensions;

/// <summary>Stands for a component that is found only at the moment of the call: near a thing in the tree, or a manager.</summary>
public class DynamicGetComponent : DynamicEventParameter
{
    /// <summary>Where the search starts; its own object unless set.</summary>
    public Transform? target;

    public ModuleHierarchyExplorer[] hierarchyExplorers = [];
    public GetComponentInType getComponentIn;

    [SerializableTypeFilter(nameof(ShouldShow))]
    public SerializableType serializableType = new();

    public enum GetComponentInType
    {
        Self = 0,
        Parent = 1,
        Children = 2,

        /// <summary>A manager of exactly this type.</summary>
        Runner = 3,
    }

    public override object? GetObject()
    {
        if (serializableType.SerializedType is not { } type) return null;
        if (getComponentIn == GetComponentInType.Runner) return ManagerRunner.FindManagerRunner()?.GetManager(type);
        if (ModuleHierarchyExplorer.GetTransform(hierarchyExplorers, target) is not { } found) return null;

        return getComponentIn switch
        {
            GetComponentInType.Self => found.GameObject.Get(type),
            GetComponentInType.Parent => found.GameObject.GetAbove(type),
            GetComponentInType.Children => found.GameObject.GetBelow(type),
            _ => null,
        };
    }

    public override Type? GetObjectType() => serializableType.SerializedType;

    public void SetTarget(Transform? target) => this.target = target;

    public bool ShouldShow(Type type) =>
        (getComponentIn == GetComponentInType.Runner ? typeof(ManagerBase) : typeof(Component)).IsAssignableFrom(type);

    protected override void WhenStarted()
    {
        if (target == null) target = Transform;
    }
}
