namespace Tyrmoria.Game;

/// <summary>Gives a widget another sound than the simple click.</summary>
sealed class ButtonSound : Behaviour
{
    [FromLayout] ButtonSoundType m_ButtonSoundType;

    protected override void OnCreated() => ((Widget)Object).Click.Add(() => SoundController.Instance?.PlayButtonSound(m_ButtonSoundType));
}
