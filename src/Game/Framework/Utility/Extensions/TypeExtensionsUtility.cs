namespace Framework.Utility;

public class TypeExtensionsUtility
{
    /// <summary>Whether the type, or a type it derives from, is a form of a generic definition.</summary>
    public static bool CheckGenericType(Type type, Type toCompare)
    {
        for (var at = type; at is not null; at = at.BaseType)
        {
            if (at.IsGenericType && at.GetGenericTypeDefinition() == toCompare) return true;
        }

        return false;
    }

    public static bool IsConstructedGenericType(Type type) => type.IsConstructedGenericType;
}
