using System.Text;

namespace Tyrmoria.Core;

/// <summary>
/// Files are replaced, never written over: at every moment there is one whole file, the old one or the new one. Two games of the same player may write the
/// same file at the same time.
/// </summary>
public static class SafeFile
{
    /// <param name="isPrivate">Only the player can read the file, even while it is being written.</param>
    public static void Write(string path, string text, bool isPrivate = false) => Write(path, Encoding.UTF8.GetBytes(text), isPrivate);

    public static void Write(string path, ReadOnlySpan<byte> content, bool isPrivate = false)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        string unfinished = $"{path}.{Path.GetRandomFileName()}";
        FileStreamOptions options = new() { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (isPrivate && !OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        try
        {
            using (FileStream stream = new(unfinished, options))
            {
                stream.Write(content);
                stream.Flush(flushToDisk: true);
            }
            File.Move(unfinished, path, overwrite: true);
        }
        catch
        {
            // On a full disk, the unfinished file would take the last free space.
            File.Delete(unfinished);
            throw;
        }
    }

    /// <summary>
    /// Locks a file for this program until the stream is closed or the program ends, in whatever way. Other users of the machine can't open the file, because
    /// they could keep it locked.
    /// </summary>
    /// <returns>null while another program has the lock</returns>
    public static FileStream? TryLock(string path)
    {
        const UnixFileMode own = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        FileStreamOptions options = new() { Mode = FileMode.OpenOrCreate, Access = FileAccess.ReadWrite, Share = FileShare.None };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = own;
        try
        {
            FileStream file = new(path, options);
            // Older versions made the file readable for everybody.
            if (!OperatingSystem.IsWindows() && File.GetUnixFileMode(file.SafeFileHandle) != own) File.SetUnixFileMode(file.SafeFileHandle, own);
            return file;
        }
        catch (IOException exception) when (IsTaken(exception)) { return null; }
    }

    /// <summary>True if another program has locked the file. Other errors, such as a folder without write permission, don't pass by themselves.</summary>
    static bool IsTaken(IOException reason)
    {
        const int onWindows = 32, onLinux = 11, onMac = 35;
        return (reason.HResult & 0xffff) is onWindows or onLinux or onMac;
    }
}
