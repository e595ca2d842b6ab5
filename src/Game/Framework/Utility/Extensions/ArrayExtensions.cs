namespace Framework.Utility;

/// <summary>Growing and shrinking of the few plain arrays that components keep. Every operation returns a new array.</summary>
public static class ArrayExtensions
{
    public static T[] Add<T>(this T[] arr, T toAdd) => [.. arr, toAdd];

    public static T[] AddRange<T>(this T[] arr, T[] toAdd) => [.. arr, .. toAdd];

    /// <summary>An index outside the array appends.</summary>
    public static T[] Insert<T>(this T[] arr, T toAdd, int index) =>
        index < 0 || index >= arr.Length ? arr.Add(toAdd) : [.. arr[..index], toAdd, .. arr[index..]];

    /// <summary>
    /// The array without one element; an index past the end drops the last. The given array changes too: what follows
    /// the element moves down in it, and callers count on that.
    /// </summary>
    public static T[] RemoveAt<T>(this T[] arr, int index)
    {
        if (index < 0) throw new IndexOutOfRangeException();

        if (index < arr.Length - 1) Array.Copy(arr, index + 1, arr, index, arr.Length - index - 1);
        return arr[..^1];
    }
}
