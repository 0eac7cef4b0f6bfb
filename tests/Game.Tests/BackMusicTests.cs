using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game.Tests;

public sealed class BackMusicTests : IDisposable
{
    readonly OffscreenHost m_Host = new();
    readonly TemporaryDataFolder m_Folder = new();
    readonly BackMusic m_Music;

    public BackMusicTests()
    {
        FrameLoop.Reset();
        LocalGameState.ReadSwitches();
        Audio.Open(new SilentOutput(), new SoundStore(DataFolder.Root));
        m_Music = new SceneObject("music").Add(new BackMusic());
        // Any sound will do, and a short one is made sooner.
        m_Music.SetMusicPath("Sounds/UI/Buttons/button_push");
    }

    public void Dispose()
    {
        Audio.Close();
        FrameLoop.Reset();
        m_Host.Dispose();
        m_Folder.Dispose();
        LocalGameState.ReadSwitches();
    }

    AudioSource Source => m_Music.Get<AudioSource>()!;
    (bool, float) Heard => (Source.IsPlaying && !Source.Muted, MathF.Round(Source.Volume, 2));

    void PlayUntilHeard()
    {
        m_Music.Play(force: false);
        Assert.True(SpinWait.SpinUntil(() =>
        {
            m_Host.Run();
            return m_Music.Get<AudioSource>() is { IsPlaying: true };
        }, TimeSpan.FromSeconds(60)), "No music after a minute");
    }

    [Fact]
    public void Off_and_on_again_within_the_fade_it_is_heard()
    {
        PlayUntilHeard();
        LocalGameState.ToggleMusicEnabled();
        m_Host.Run(0.5);
        Assert.True(Source.Volume is > 0.1f and < 0.7f);
        LocalGameState.ToggleMusicEnabled();
        m_Host.Run(2);
        Assert.Equal((true, 0.75f), Heard);

        LocalGameState.ToggleMusicEnabled();
        m_Host.Run(1.5);
        Assert.False(Source.IsPlaying);
    }

    [Fact]
    public void It_steps_aside_for_a_fanfare_and_comes_back_also_when_the_switch_was_used_meanwhile()
    {
        PlayUntilHeard();
        m_Music.Pause(3);
        m_Host.Run(2);
        // Whoever asks for music now doesn't talk over the fanfare.
        m_Music.Play(force: true);
        Assert.False(Heard.Item1);
        m_Host.Run(3.2);
        Assert.Equal((true, 0.75f), Heard);

        m_Music.Pause(3);
        m_Host.Run(2);
        LocalGameState.ToggleMusicEnabled();
        LocalGameState.ToggleMusicEnabled();
        m_Host.Run(4);
        Assert.Equal((true, 0.75f), Heard);
    }

    [Fact]
    public void Stopped_for_good_only_force_starts_it_and_whoever_waits_for_silence_is_always_told()
    {
        int told = 0;
        m_Music.Stop(force: false, () => told++);
        Assert.Equal(1, told);
        PlayUntilHeard();
        m_Music.Stop(force: true, () => told++);
        m_Host.Run(0.5);
        Assert.Equal(1, told);
        // The battle is paused in the middle of the fade.
        GameTime.TimeScale = 0;
        m_Host.Run(1);
        Assert.Equal((2, false), (told, Source.IsPlaying));
        m_Music.Play(force: false);
        Assert.False(Source.IsPlaying);
        m_Music.Play(force: true);
        Assert.True(Heard.Item1);
        m_Music.Stop(force: true, () => told++);
        Assert.Equal((3, false), (told, Source.IsPlaying));
    }

    [Fact]
    public void The_music_of_a_scene_that_was_left_ends_also_when_the_switch_is_used_in_its_last_second()
    {
        int told = 0;
        PlayUntilHeard();
        m_Music.Stop(force: true, () => told++);
        m_Host.Run(0.5);
        LocalGameState.ToggleMusicEnabled();
        LocalGameState.ToggleMusicEnabled();
        m_Music.Pause(1);
        m_Host.Run(3);
        Assert.Equal((1, false), (told, Source.IsPlaying));
    }

    [Fact]
    public void A_video_is_watched_without_music_and_does_not_bring_back_what_was_stopped()
    {
        PlayUntilHeard();
        m_Music.OnAdStartWatch();
        m_Music.Play(force: true);
        Assert.False(Heard.Item1);
        m_Music.OnAdEndWatch();
        Assert.Equal((true, 0.75f), Heard);

        LocalGameState.ToggleMusicEnabled();
        m_Host.Run(1.5);
        m_Music.OnAdStartWatch();
        m_Music.OnAdEndWatch();
        Assert.False(Heard.Item1);
    }

    [Fact]
    public void The_next_scene_plays_on_what_the_last_one_lets_go()
    {
        PlayUntilHeard();
        BackMusic next = new SceneObject("next").Add(new BackMusic());
        next.SetMusicPath("Sounds/UI/Buttons/button_push");
        next.Play(force: false);
        m_Music.Object.DestroyNow();
        Assert.True(SpinWait.SpinUntil(() =>
        {
            m_Host.Run();
            return next.Get<AudioSource>() is { IsPlaying: true };
        }, TimeSpan.FromSeconds(60)), "No music after a minute");
    }

    [Theory, InlineData(true, 100, true), InlineData(false, 100, false), InlineData(true, 0, false)]
    public void Castle_music_makes_way_only_for_a_fanfare_that_is_heard(bool isOn, int volume, bool makesWay)
    {
        Func<string, string> resolve = Audio.Resolve;
        Audio.Resolve = static _ => "button";
        try
        {
            SamplePlayer.Enter();
            if (!isOn) LocalGameState.ToggleSoundsEnabled();
            Volumes.Sounds = volume;
            SceneMusic.PlayCastle();
            AudioSource source = null!;
            Assert.True(SpinWait.SpinUntil(() =>
            {
                m_Host.Run();
                return SceneObjects.FindAll<AudioSource>().Find(static source => source.IsPlaying) is { } found && (source = found) is not null;
            }, TimeSpan.FromSeconds(60)), "No music after a minute");
            PlayerProfile.Instance.PlayerHeroes.Values.First(static hero => !hero.IsMaxRank()).UpRank();
            m_Host.Run(0.9);
            Assert.Equal(makesWay, source.Volume < 0.5f);
        }
        finally
        {
            Audio.Resolve = resolve;
            Volumes.Sounds = 100;
        }
    }
}
