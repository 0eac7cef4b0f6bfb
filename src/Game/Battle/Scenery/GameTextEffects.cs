using System.Collections;

namespace Tyrmoria.Game;

/// <summary>Lets a text appear letter by letter.</summary>
sealed class GameTextEffects(Label textLabel) : Behaviour
{
    public float CharacterEffectTime { get; init; } = 0.2f;
    public float DelayBetweenCharacters { get; init; } = 0.1f;

    protected override void OnCreated() => Hide();

    void Hide()
    {
        for (int i = 0; i < textLabel.CharacterCount; i++) textLabel.SetCharacterAlpha(i, 0);
    }

    public void StartTextAnimation()
    {
        StopAllRoutines();
        Hide();
        StartRoutine(ShowText());
    }

    /// <summary>Shows the text letter by letter; blanks take no time.</summary>
    IEnumerator ShowText()
    {
        string text = textLabel.Plain;
        for (int i = 0; i < text.Length; i++)
        {
            if (char.IsWhiteSpace(text[i])) continue;
            StartRoutine(ShowCharacter(i));
            yield return Wait.Seconds(DelayBetweenCharacters);
        }
    }

    IEnumerator ShowCharacter(int index)
    {
        for (float shown = 0; shown < 1;)
        {
            shown = MathF.Min(1, shown + GameTime.DeltaTime / CharacterEffectTime);
            textLabel.SetCharacterAlpha(index, shown);
            yield return null;
        }
    }
}
