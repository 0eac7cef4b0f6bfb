namespace Tyrmoria.Game;

/// <summary>Gives something that is pressed without being a button a sound other than the simple click.</summary>
sealed class ButtonSound : Behaviour
{
    [FromLayout] ButtonSoundType m_ButtonSoundType;

    protected override void OnCreated() => ((Widget)Object).Click.Add(() => SoundController.Instance?.PlayButtonSound(m_ButtonSoundType));
}
