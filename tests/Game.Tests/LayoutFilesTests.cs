using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public class LayoutFilesTests
{
    public LayoutFilesTests()
    {
        FrameLoop.Reset();
        Layouts.Register(typeof(BaseDialog).Assembly);
    }

    public static TheoryData<string> Names => [.. Layouts.Names.Order(StringComparer.Ordinal)];

    [Theory, MemberData(nameof(Names))]
    public void Every_layout_file_fills_its_class(string name)
    {
        Assert.NotNull(Layouts.Create(name, null, out IReadOnlyList<LayoutException> faults));
        Assert.Equal([], faults.Select(static fault => fault.Message));
    }

    /// <summary>One forgotten bracket: the dialog says what is wrong, and the player can close it and go on.</summary>
    [Fact]
    public void Dialogs_whose_files_cannot_be_read_still_open_and_close()
    {
        string usual = ContentFolder.Root;
        DirectoryInfo folder = Directory.CreateTempSubdirectory();
        foreach (string file in Directory.EnumerateFiles(usual, "*", SearchOption.AllDirectories))
        {
            FileInfo copy = new(Path.Combine(folder.FullName, Path.GetRelativePath(usual, file)));
            copy.Directory!.Create();
            File.Copy(file, copy.FullName);
        }
        List<string> complaints = [];
        void Hear(LogLevel level, string text) => complaints.Add(text);
        using OffscreenHost host = new();
        ContentFolder.Root = folder.FullName;
        Log.Written += Hear;
        try
        {
            foreach (Type type in typeof(BaseDialog).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(BaseDialog)) && Layouts.Has(type.Name)))
            {
                string file = ContentFolder.Files("ui", $"{type.Name}.xml").Single(), text = ContentFolder.ReadText(file)!;
                File.WriteAllText(ContentFolder.Resolve(file)!, "<page>\n<text\n</page>");
                Layouts.Forget();
                FrameLoop.Reset();
                Node scene = new("scene");
                UIManager manager = scene.Add(new UIManager(scene));
                BaseDialog dialog = manager.GetDialog(type)!;
                dialog.Show();
                host.Run(0.5);
                Assert.StartsWith($"{file}:3: ", Assert.Single(complaints));
                dialog.m_CloseButton!.Click.Raise();
                host.Run();
                Assert.True(!dialog.IsShown() || manager.GetTopDialog() != dialog, $"{type.Name} cannot be left");
                File.WriteAllText(ContentFolder.Resolve(file)!, text);
                complaints.Clear();
            }
        }
        finally
        {
            Log.Written -= Hear;
            ContentFolder.Root = usual;
            Layouts.Forget();
            FrameLoop.Reset();
            folder.Delete(recursive: true);
        }
    }
}
