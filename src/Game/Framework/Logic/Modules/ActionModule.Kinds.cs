namespace Framework.ActionModules;

/// <summary>What the modules for place, turn and size can be set to.</summary>
public abstract partial class ActionModule
{
    public enum PosRotType
    {
        Local = 0,
        World = 1,
    }

    public enum ScaleType
    {
        /// <summary>x counts for both axes.</summary>
        UniformScale = 0,
        FreeScale = 1,

        /// <summary>So large that it has this width.</summary>
        UniformWidthSize = 2,
        UniformHeightSize = 3,

        /// <summary>Changes nothing.</summary>
        DynamicSize = 4,

        /// <summary>Stretched to this width and height.</summary>
        FixedSize = 5,
    }

    /// <summary>Which way a size may change a thing.</summary>
    public enum SizingType
    {
        ShrinkAndStretch = 0,
        ShrinkOnly = 1,
        StretchOnly = 2,
    }

    public enum DynamicType
    {
        ShrinkOnly = 0,
        StretchOnly = 1,
    }

    /// <summary>What becomes of the destinations with each command.</summary>
    public enum AnimateType
    {
        Simple = 0,

        /// <summary>Each execute leads further than the last one.</summary>
        Accumulative = 1,

        /// <summary>The whole way moves on.</summary>
        Shifting = 2,
    }
}
