using System.Security.Cryptography;
using System.Text;

namespace Tyrmoria.Client;

/// <summary>
/// Pictures of friends, downloaded one after the other and cached for a day. Addresses and contents come from outside: file names are hashes, and large files
/// are refused.
/// </summary>
public sealed class FriendPictures
{
    const int MostBytes = 512 * 1024;
    static readonly TimeSpan s_PicturesCacheLifetime = TimeSpan.FromHours(24);

    /// <summary>A friend's id, and the bytes of the picture file.</summary>
    public static event Action<(string Id, byte[] Picture)>? OnPictureLoaded;

    readonly Dictionary<string, string> m_FriendsPictures = [];
    readonly HashSet<string> m_Wanted = [];
    readonly Queue<string> m_PicturesToDownload = [];
    readonly FileDownloader m_PictureDownloader = new();

    static string PicturesPath => Path.Combine(DataFolder.Cache, "fb_pictures");
    static string FormatPictureLocalPath(string id) => Path.Combine(PicturesPath, Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(id))));

    public void Reset()
    {
        m_FriendsPictures.Clear();
        CancelDownloadingPictures();
    }

    /// <param name="address">the address of the friend's picture; ignored if it isn't secure</param>
    public void Know(string id, string? address)
    {
        if (Uri.TryCreate(address, UriKind.Absolute, out Uri? url) && GameServerInfo.IsSafe(url)) m_FriendsPictures[id] = address!;
    }

    /// <summary>Raises <see cref="OnPictureLoaded"/> as soon as the picture is there, and never for a friend without a picture.</summary>
    public void LoadPicture(string id)
    {
        if (m_Wanted.Contains(id)) return;
        if (ReadKept(id) is { } kept) OnPictureLoaded.RaiseSafely((id, kept));
        else if (m_FriendsPictures.ContainsKey(id) && m_Wanted.Add(id))
        {
            m_PicturesToDownload.Enqueue(id);
            ProcessDownloadingPictures();
        }
    }

    /// <summary>Deletes a cached file that can't be shown as a picture. It is downloaded again the next time.</summary>
    public static void Drop(string id) => Try(() => File.Delete(FormatPictureLocalPath(id)));

    public void CancelDownloadingPictures()
    {
        m_PictureDownloader.Abort();
        m_PicturesToDownload.Clear();
        m_Wanted.Clear();
    }

    void ProcessDownloadingPictures()
    {
        if (m_PictureDownloader.IsActive() || !m_PicturesToDownload.TryDequeue(out string? id)) return;
        m_PictureDownloader.Download(m_FriendsPictures[id], (received, all) =>
        {
            if (Math.Max(received, all ?? 0) <= MostBytes) return;
            m_PictureDownloader.Abort();
            GoOn(id);
        }, (_, picture) =>
        {
            if (picture is { Length: <= MostBytes })
            {
                Try(() =>
                {
                    Directory.CreateDirectory(PicturesPath);
                    File.WriteAllBytes(FormatPictureLocalPath(id), picture);
                });
                OnPictureLoaded.RaiseSafely((id, picture));
            }
            GoOn(id);
        });
    }

    void GoOn(string id)
    {
        m_Wanted.Remove(id);
        ProcessDownloadingPictures();
    }

    static byte[]? ReadKept(string id)
    {
        DateTime end = LocalPlayerPrefs.GetGlobalTimeUtc(GlobalPlayerPrefKey.fb_pictures_ts, default);
        if (ServerTime.UtcNow >= end)
        {
            Try(static () => { if (Directory.Exists(PicturesPath)) Directory.Delete(PicturesPath, recursive: true); });
            LocalPlayerPrefs.SetGlobalTimeUtc(GlobalPlayerPrefKey.fb_pictures_ts, ServerTime.UtcNow + s_PicturesCacheLifetime);
        }
        byte[]? kept = null;
        string file = FormatPictureLocalPath(id);
        if (File.Exists(file)) Try(() => kept = File.ReadAllBytes(file));
        return kept;
    }

    /// <summary>A file error is only logged: a picture that can't be cached is downloaded each time.</summary>
    static void Try(Action work)
    {
        try { work(); }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException) { Log.Warning($"A friend's picture: {exception.Message}"); }
    }
}
