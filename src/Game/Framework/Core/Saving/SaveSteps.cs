namespace Framework.Core;

/// <summary>The steps on the disk that a commit is made of. Tests let the game die between any two of them.</summary>
internal class SaveSteps
{
    /// <summary>Writes a whole file and returns when the disk has it.</summary>
    public virtual void Write(string path, ReadOnlySpan<byte> bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var file = new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0);
        file.Write(bytes);
        file.Flush(flushToDisk: true);
    }

    /// <summary>Puts a file in the place of another one in a single step.</summary>
    public virtual void Replace(string finished, string target) => SafeFile.Insist(() => File.Move(finished, target, overwrite: true));

    public virtual void Delete(string path)
    {
        // Its folder may be gone as well.
        if (File.Exists(path)) SafeFile.Insist(() => File.Delete(path));
    }
}
