using System.Diagnostics;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public sealed class SoundWorkshopTests : IDisposable
{
    static readonly TimeSpan s_Patience = TimeSpan.FromSeconds(60);

    readonly string m_Folder = Directory.CreateTempSubdirectory("sounds").FullName, m_Elsewhere = Directory.CreateTempSubdirectory("sounds").FullName;

    public void Dispose()
    {
        Directory.Delete(m_Folder, recursive: true);
        Directory.Delete(m_Elsewhere, recursive: true);
    }

    [Fact]
    public void The_second_program_renders_and_without_it_the_game_does()
    {
        Render("dotnet", m_Folder);
        // What the second program puts somewhere else, the game renders again for itself.
        Render("dotnet", m_Elsewhere);
        Assert.Equal(3, Directory.GetFiles(m_Elsewhere, "button-*.pcm").Length);
        Render("there is no such program", m_Folder);
    }

    [Fact]
    public void A_second_program_that_died_gets_a_successor()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Its shell has no 'read'");
        using SoundWorkshop workshop = new(new ProcessStartInfo("sh", ["-c", "read name; echo $name"]));
        Assert.True(workshop.Make("button"));
        // Its end may be noticed only by whoever asks next.
        Assert.True(workshop.Make("tab") || workshop.Make("tab"));
    }

    void Render(string program, string folder)
    {
        foreach (string old in Directory.GetFiles(m_Folder)) File.Delete(old);
        ProcessStartInfo second = new(program, [typeof(GameSounds).Assembly.Location, "--sounds", folder]);
        using SoundStore store = new(m_Folder, new SoundWorkshop(second));
        store.Prepare("no such sound");
        store.Prepare("button");
        Assert.True(SpinWait.SpinUntil(() => store.IsIdle, s_Patience));
        Assert.Contains(store.Get("button")![0].Samples.ToArray(), static sample => sample > 300);
        Assert.Equal(3, Directory.GetFiles(m_Folder, "button-*.pcm").Length);
    }
}
