using System.IO.Compression;
using System.Text;

namespace Tyrmoria.Game;

/// <summary>The files of a balance: the rules first, then the texts of each language. They belong together.</summary>
static class BalanceFiles
{
    /// <summary>Twenty times the size of today's files. Without a limit, an archive could be made to unpack for ever.</summary>
    const int LargestText = 256 << 20;

    public static int Count => 1 + Localization.SupportedTranslations.Count;

    public static IEnumerable<string> Addresses(LoadingInfo info) => Enumerable.Range(0, Count).Select(index => Address(info, index));

    static string LanguageOf(int index) => Localization.GetLocaleKey(Localization.SupportedTranslations[index - 1]);

    /// <summary>A build for a server elsewhere may include these files, so that its first start has nothing to download.</summary>
    static IEnumerable<string> Shipped =>
        Enumerable.Range(0, Count).Select(
            static index => Path.Combine(AppContext.BaseDirectory, "balance", (index == 0 ? "balance" : $"texts_{LanguageOf(index)}") + ".json.zip"));

    /// <summary>They belong together: all or none.</summary>
    public static bool AreShipped => Shipped.All(File.Exists);

    public static void TakeShipped()
    {
        foreach ((int index, string file) in Shipped.Index()) Take(null, index, File.ReadAllBytes(file));
    }

    public static string Address(LoadingInfo info, int index)
    {
        string name = index == 0 ? "" : $"texts_{LanguageOf(index)}-";
        return $"{info.StaticPath}/{name}{info.RemoteBalanceVersion}-{info.RemoteBalanceRevision}.json.zip";
    }

    /// <summary>Unpacks, checks and only then keeps a file.</summary>
    /// <param name="info">says which balance is expected; null accepts any</param>
    /// <returns>the balance if this is its file, null for texts</returns>
    public static BalanceDocument? Take(LoadingInfo? info, int index, byte[] packed)
    {
        string text = Unpack(packed);
        if (index > 0)
        {
            GameLanguage language = Localization.SupportedTranslations[index - 1];
            if (TextsFile.Parse(text, "The packed texts").Count == 0) throw new InvalidDataException($"There are no texts for {language}");
            SafeFile.Write(Helper.GetLocalizationLocalFilePath(language), text);
            return null;
        }
        BalanceDocument balance = BalanceDocument.Parse(text);
        if (info is not null && !info.IsWanted(balance)) throw new InvalidDataException(
            $"This is balance {balance.Version}.{balance.Revision}, and not {info.RemoteBalanceVersion}.{info.RemoteBalanceRevision}");
        SafeFile.Write(Constants.BalanceLocalFilePath, text);
        return balance;
    }

    static string Unpack(byte[] packed)
    {
        using ZLibStream stream = new(new MemoryStream(packed), CompressionMode.Decompress);
        using MemoryStream text = new();
        byte[] piece = new byte[1 << 16];
        for (int read; (read = stream.Read(piece)) > 0;)
        {
            text.Write(piece, 0, read);
            if (text.Length > LargestText) throw new InvalidDataException("The archive is larger than any balance");
        }
        return Encoding.UTF8.GetString(text.GetBuffer(), 0, (int)text.Length);
    }
}
