/*
 * Inverts one of two global preferences per click and then rereads both into the labels, so their
 * text shows what is stored; GameProfiler reads the same keys whenever it rebuilds its text, so it
 * needs no call from here.
 */
using Tyrmoria.Engine;

namespace Tyrmoria.DevTools;

/// <summary>Switches of <see cref="GameProfiler"/>.</summary>
sealed class CheatsFpsPanel : Behaviour
{
    [FromLayout] Label m_ActiveStatusText = null!;
    [FromLayout] Label m_MemoryStatusText = null!;

    protected override void OnEnabled() => Refresh();

    void OnClickChangeStatus() => Switch(GlobalPlayerPrefKey.fps_show);
    void OnClickMemoryStatus() => Switch(GlobalPlayerPrefKey.fps_show_memory);

    void Switch(string key)
    {
        LocalPlayerPrefs.SetGlobalBool(key, !LocalPlayerPrefs.GetGlobalBool(key));
        Refresh();
    }

    void Refresh()
    {
        m_ActiveStatusText.Text = $"FPS - {Word(GlobalPlayerPrefKey.fps_show)}";
        m_MemoryStatusText.Text = $"Memory - {Word(GlobalPlayerPrefKey.fps_show_memory)}";
    }

    static string Word(string key) => LocalPlayerPrefs.GetGlobalBool(key) ? "ON" : "OFF";
}
