namespace Framework.Extensions;

/// <summary>Keeps the description of a tree of objects with a thing. The game only saves and loads it.</summary>
public class StructureBase : Behaviour
{
    public int version;
    public StructureData? data;
}
