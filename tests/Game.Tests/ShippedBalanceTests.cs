using System.IO.Compression;
using System.Text;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Sources;

namespace Tyrmoria.Game.Tests;

public sealed class ShippedBalanceTests : GameTest
{
    readonly TemporaryDataFolder m_Folder = new();
    readonly string m_Shipped = Path.Combine(AppContext.BaseDirectory, "balance");

    /// <summary>One that can't be read is fetched like any other: nobody is kept outside by a faulty build.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_build_may_bring_the_balance_for_its_first_start(bool isBroken)
    {
        Directory.CreateDirectory(m_Shipped);
        Pack("balance", isBroken ? "{" : BalanceSource.ExpandText());
        foreach (GameLanguage language in Localization.SupportedTranslations) Pack($"texts_{Localization.GetLocaleKey(language)}", ContentFolder.ReadText("texts/en.json")!);
        LoadingInfo info = new();
        LoadLocalBalance stage = new(info);
        stage.Start();
        Assert.True(Host.RunUntil(() => stage.IsDone, 30));
        Assert.Equal((!isBroken, !isBroken), (info.Balance is not null, File.Exists(Constants.BalanceLocalFilePath)));
    }

    void Pack(string name, string text)
    {
        using ZLibStream stream = new(File.Create(Path.Combine(m_Shipped, $"{name}.json.zip")), CompressionLevel.Fastest);
        stream.Write(Encoding.UTF8.GetBytes(text));
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(m_Shipped, recursive: true);
        m_Folder.Dispose();
    }
}
