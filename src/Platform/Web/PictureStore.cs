using SkiaSharp;

namespace Platform;

/// <summary>
/// Pictures of the server, or of the shipped catalogue without one, and their copies in a cache. All of it is doubted, and
/// unpacked on another thread.
/// </summary>
public sealed class PictureStore
{
    /// <summary>On the server, and in the shipped catalogue.</summary>
    public const string FolderName = "crossmarketing";

    public const int MostBytes = 5_000_000;
    public const int LargestSide = 4096;

    /// <summary>In the cache, where a JPEG of <see cref="MostBytes"/> lies as a PNG that is many times as large.</summary>
    private const int MostKeptBytes = 5 * LargestSide * LargestSide;

    private readonly ServerConnection? _server;
    private readonly ShippedCatalogue _shipped;
    private readonly DiskWork _disk;
    private readonly bool _isSwitchedOff;
    private readonly CancellationToken _end;
    private readonly Lock _writing = new();

    internal PictureStore(ServerConnection? server, ShippedCatalogue shipped, DiskWork disk, bool isSwitchedOff, CancellationToken end)
    {
        (_server, _shipped, _disk, _isSwitchedOff, _end) = (server, shipped, disk, isSwitchedOff, end);

        // Unpacking is given up, but a file that is just being written gets whole: nothing of the game moves after its end.
        end.Register(() => { lock (_writing) { } });
    }

    /// <summary>Leaves a whole PNG at the path, or fails and leaves nothing.</summary>
    public Task Fetch(string name, string path)
    {
        if (_isSwitchedOff) return Task.FromException(new IOException("The network is switched off."));
        if (_server is null) return Start(() => Keep(ReadFile(_shipped.PathOfPicture(name), MostBytes), path));

        return Task.Run(async () =>
        {
            var bytes = await _server.Send(HttpMethod.Get, [FolderName, name], null, MostBytes);
            await _disk.Add(() => Keep(bytes, path));
        });
    }

    /// <summary>The caller destroys it when it has served. A file that is no picture is deleted, so that it is fetched anew.</summary>
    /// <param name="path">In the cache.</param>
    /// <param name="side">A larger picture is made this small.</param>
    public Task<Texture2D> Read(string path, int side) => Start(() =>
    {
        _end.ThrowIfCancellationRequested();
        try
        {
            return Texture2D.FromUnpacked(Shrunk(Unpack(ReadFile(path, MostKeptBytes), out _), side));
        }
        catch (InvalidDataException)
        {
            File.Delete(path);
            throw;
        }
    });

    /// <summary>Only a server's answer may come sooner or later: what is at hand comes in the same frame in each run of a script.</summary>
    private Task<T> Start<T>(Func<T> job)
    {
        var work = _disk.Add(job);
        if (Stage.Current.WaitsForLoads) _disk.Finish();
        return work;
    }

    private static byte[] ReadFile(string path, int mostBytes) => new FileInfo(path).Length <= mostBytes ? SafeFile.Read(path) ?? throw new FileNotFoundException("The picture is gone.", path) : throw new InvalidDataException("The picture is too large.");

    private bool Keep(byte[] bytes, string path)
    {
        _end.ThrowIfCancellationRequested();
        using var picture = Unpack(bytes, out var isPng);
        using var png = isPng ? null : picture.Encode(SKEncodedImageFormat.Png, 100);
        lock (_writing)
        {
            _end.ThrowIfCancellationRequested();
            SafeFile.Write(path, png is null ? bytes : png.AsSpan());
        }
        return true;
    }

    private static SKBitmap Unpack(byte[] bytes, out bool isPng)
    {
        if (!PictureFile.ReadHeader(bytes, out var info, out isPng) || Math.Max(info.Width, info.Height) > LargestSide) throw new InvalidDataException("This is no picture, or too large a one.");

        var picture = new SKBitmap(PictureFile.Unpacked(info.Width, info.Height));
        using (var pixels = picture.PeekPixels())
        {
            if (PictureFile.Decode(bytes, pixels)) return picture;
        }

        picture.Dispose();
        throw new InvalidDataException("The picture is broken.");
    }

    private static SKBitmap Shrunk(SKBitmap picture, int side)
    {
        var scale = (float)side / Math.Max(picture.Width, picture.Height);
        if (scale >= 1) return picture;

        using (picture)
        {
            var size = PictureFile.Unpacked(Math.Max((int)(picture.Width * scale), 1), Math.Max((int)(picture.Height * scale), 1));
            return picture.Resize(size, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        }
    }
}
