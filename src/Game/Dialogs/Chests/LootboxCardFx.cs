namespace Tyrmoria.Game;

/// <summary>The light and the sparks around a card, the more of them the more precious it is.</summary>
public sealed class LootboxCardFx : BehaviourOn<Widget>
{
    [FromLayout] EffectView m_Appear = null!;
    [FromLayout] EffectView m_Uncommon = null!;
    [FromLayout] EffectView m_Epic = null!;
    [FromLayout] EffectView m_Legendary = null!;
    [FromLayout] EffectView m_Fireflies = null!;
    [FromLayout] LightSpot m_Highlight = null!;

    public void Play(ItemQuality quality)
    {
        bool isGreat = quality is ItemQuality.Rare or ItemQuality.Epic or ItemQuality.Legendary;
        m_Highlight.SetActive(isGreat);
        if (isGreat) m_Highlight.Tone = quality switch { ItemQuality.Rare => "rare", ItemQuality.Epic => "epic", _ => "gold" };
        Play(m_Uncommon, quality == ItemQuality.Uncommon);
        Play(m_Epic, quality == ItemQuality.Epic);
        Play(m_Legendary, quality == ItemQuality.Legendary);
        Play(m_Fireflies, isGreat);
        m_Appear.Play();
    }

    static void Play(EffectView effect, bool isOn)
    {
        if (isOn) effect.Play();
        else effect.Stop();
    }

    /// <summary>Ends the burst. The glow goes on.</summary>
    public void SetAnimationCompleted() => m_Appear.Stop();
}
