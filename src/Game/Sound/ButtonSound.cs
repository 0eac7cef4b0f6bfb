using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Gives a click to something that is pressed without being a button. Buttons have theirs already.</summary>
sealed class ButtonSound : Behaviour
{
    [FromLayout] ButtonSoundType m_ButtonSoundType;

    protected override void OnCreated() => ((Widget)Object).Click.Add(() => SoundController.Instance?.PlayButtonSound(m_ButtonSoundType));
}
