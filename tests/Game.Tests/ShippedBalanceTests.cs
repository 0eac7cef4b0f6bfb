/*
 * Checks the two ways a starting client gets its balance: from packed files in a "balance"
 * directory beside the program, or by a download the player has to agree to. The first test fills
 * that directory, runs the local stage to its end and looks at what it left behind. The second
 * stops the download stage at its dialog, reads the announced size, presses the button and
 * abandons the stage once a transfer has begun.
 */
using System.IO.Compression;
using System.Text;
using System.Text.Json.Nodes;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;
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
        // A lone brace unpacks without trouble but is no complete JSON, so the broken case fails
        // at reading the text and not at unpacking it.
        Pack("balance", isBroken ? "{" : BalanceSource.ExpandText());
        foreach (GameLanguage language in Localization.SupportedTranslations)
            Pack($"texts_{Localization.GetLocaleKey(language)}", ContentFolder.ReadText(TextsFile.English)!);
        LoadingInfo info = new();
        LoadLocalBalance stage = new(info);
        stage.Start();
        Assert.True(Host.RunUntil(() => stage.IsDone, 30));
        // Both values go together: a broken build leaves neither a balance in memory nor a local
        // file that a later start would find.
        Assert.Equal((!isBroken, !isBroken), (info.Balance is not null, File.Exists(Constants.BalanceLocalFilePath)));
    }

    [Fact]
    public void From_far_away_nothing_is_fetched_before_the_player_has_read_how_much_it_is()
    {
        LoadingInfo info = new();
        info.SetBalanceInfo("1", 1, "https://balance.invalid");
        // Each address answers with 1 << 20 = 1,048,576 characters, one megabyte a file, which is
        // why the label must name the number of files followed by ".0".
        _ = ScriptedLine.Use([.. BalanceFiles.Addresses(info).Select(static address =>
            (new Uri(address).AbsolutePath, (Func<JsonObject, JsonObject?>)(static _ => new() { ["file"] = new string('x', 1 << 20) })))]);
        Node scene = new("scene");
        UIManager screens = scene.Add(new UIManager(scene));
        LoadDownloadBalance stage = new(info, screens.GetDialog<BalanceDownloadPanel>());
        stage.Start();
        Assert.True(Host.RunUntil(screens.IsDialogShown<BalanceDownloadPanel>));
        Host.Run(0.5);
        Assert.Contains(Shown<Label>(), static label => label.Text == Localization.Format("warn_download_text", $"{BalanceFiles.Count}.0"));
        Assert.Equal(0, HttpTransfer.UnderWay);
        Shown<Button>().Single(static button => button.Name == "ButtonOk").Click.Raise();
        // No frame runs between the press and this check, so the press itself has to start the
        // transfer.
        Assert.Equal(1, HttpTransfer.UnderWay);
        stage.Abandon();
    }

    /// <summary>
    /// The content is a bare zlib stream in spite of the .zip ending. Disposing the stream at the
    /// end of the method writes the rest and closes the file.
    /// </summary>
    void Pack(string name, string text)
    {
        using ZLibStream stream = new(File.Create(Path.Combine(m_Shipped, $"{name}.json.zip")), CompressionLevel.Fastest);
        stream.Write(Encoding.UTF8.GetBytes(text));
    }

    public override void Dispose()
    {
        base.Dispose();
        if (Directory.Exists(m_Shipped)) Directory.Delete(m_Shipped, recursive: true);
        m_Folder.Dispose();
    }
}
