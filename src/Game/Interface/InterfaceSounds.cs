using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>What the player's own doing sounds like: a click, a page that opens, a page that closes.</summary>
static class InterfaceSounds
{
    static AudioSource? s_Source;

    public static void Open()
    {
        Audio.Open(SdlAudioOutput.Open(), new SoundStore(DataFolder.File("sounds")));
        s_Source = new SceneObject("interface sounds") { OutlivesScene = true }.Add(new AudioSource());
        foreach (string name in (string[])["button", "button_crystal", "tab", "popup_open", "popup_close"]) Audio.Store?.Prepare(name);
        Button.AnyClicked += static button => Play(button.Style == ButtonStyle.Pay ? "button_crystal" : "button");
        Tab.AnyClicked += static _ => Play("tab");
        BaseDialog.OnDialogShow += static _ => Play("popup_open");
        BaseDialog.OnDialogHide += static _ => Play("popup_close");
    }

    static void Play(string name) => s_Source?.PlayOneShot(name);
}
