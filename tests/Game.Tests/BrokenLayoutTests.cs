/*
 * Breaks the layout of a dialog on purpose and checks that the complaint names the file and line,
 * and that the player can still leave the dialog or finish the battle. The constructor copies the
 * content folder and points the static ContentFolder.Root at the copy, which Break then damages.
 * Dispose puts the root back before it deletes the copy.
 */
using Tyrmoria.Battle;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

/// <summary>One forgotten bracket: the screen says what is wrong, and the player goes on.</summary>
public sealed class BrokenLayoutTests : BattleTest
{
    readonly string m_Usual = ContentFolder.Root;
    readonly DirectoryInfo m_Folder = Directory.CreateTempSubdirectory();

    public BrokenLayoutTests()
    {
        foreach (string file in Directory.EnumerateFiles(m_Usual, "*", SearchOption.AllDirectories))
        {
            FileInfo copy = new(Path.Combine(m_Folder.FullName, Path.GetRelativePath(m_Usual, file)));
            copy.Directory!.Create();
            File.Copy(file, copy.FullName);
        }
        ContentFolder.Root = m_Folder.FullName;
    }

    public override void Dispose()
    {
        ContentFolder.Root = m_Usual;
        Layouts.Forget();
        base.Dispose();
        m_Folder.Delete(recursive: true);
    }

    static string Break(Type type)
    {
        string file = ContentFolder.Files("ui", $"{type.Name}.xml").Single();
        File.WriteAllText(ContentFolder.Resolve(file)!, "<page>\n<text\n</page>");
        Layouts.Forget();
        return file;
    }

    [Fact]
    public void Dialogs_still_open_and_close()
    {
        Type[] dialogs = [.. typeof(BaseDialog).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(BaseDialog)) && Layouts.Has(type.Name))];
        Assert.NotEmpty(dialogs);
        foreach (Type type in dialogs)
        {
            string file = Break(type);
            FrameLoop.Reset();
            Node scene = new("scene");
            UIManager manager = scene.Add(new UIManager(scene));
            BaseDialog dialog = manager.GetDialog(type)!;
            dialog.Show();
            Host.Run(0.5);
            Assert.StartsWith($"Error: {file}:3: ", Complaints[0]);
            dialog.m_CloseButton!.Click.Raise();
            Host.Run();
            // Fails only for a dialog that is both still shown and still on top.
            Assert.True(!dialog.IsShown() || manager.GetTopDialog() != dialog, $"{type.Name} cannot be left");
            // The next round looks at Complaints[0] again, so those of this dialog must go.
            Complaints.Clear();
        }
    }

    [Fact]
    public void A_battle_without_its_controls_is_fought_to_the_end()
    {
        string[] files = [Break(typeof(BattleHud)), Break(typeof(BattleResultDialog))];
        BattleStart.Open(TestBattle.OfCampaign("6-1", "strong", 7));
        Assert.True(Host.RunUntil(static () => UIManager.Instance!.IsDialogShown<BattleResultDialog>(), 200));
        // Zip stops at the shorter list, so without this count a missing or extra complaint would
        // pass unseen.
        Assert.Equal(files.Length, Complaints.Count);
        Assert.All(files.Zip(Complaints), static pair => Assert.StartsWith($"Error: {pair.First}:3: ", pair.Second));
    }
}
