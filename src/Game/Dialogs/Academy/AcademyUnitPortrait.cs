/*
 * Shows the chosen hero with his name, level, role, race and stars, and plays the celebration of a
 * new rank. SetupUnitPortrait stores the hero and clears what an earlier celebration left, so it
 * must come before AnimateRankUp, which celebrates the stored hero. The celebration runs as a
 * routine that holds the screen lock until it ends or the portrait is disabled. ShowRisen gives
 * the same final picture without the animation.
 */
using System.Collections;
using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>The animated figure of the chosen hero, and the celebration when his rank has been raised.</summary>
public sealed class AcademyUnitPortrait : BehaviourOn<Showcase>
{
    const string Idle = "idle", Cheer = "victory";

    /// <summary>The new star appears this long before the cheering ends.</summary>
    const float StarSeconds = 0.8f;
    const int Cheers = 2;
    const float LightSeconds = 0.35f;

    [FromLayout] Widget m_HeroInfo = null!;
    [FromLayout] EvolveStarFx[] m_Stars = null!;
    [FromLayout] Icon m_RoleIcon = null!;
    [FromLayout] Icon m_RaceIcon = null!;
    [FromLayout] Label m_HeroName = null!;
    [FromLayout] Label m_LevelText = null!;
    [FromLayout] FigureView m_AnimationAnchor = null!;
    [FromLayout] LightSpot m_Light = null!;
    [FromLayout] EffectView m_RankUpFx = null!;
    [FromLayout] EffectView m_SparksFx = null!;
    [FromLayout] Widget m_NewRank = null!;
    [FromLayout] Label m_NewRankText = null!;
    [FromLayout] Label m_NewLevelText = null!;
    [FromLayout] Label m_NewPowerText = null!;
    [FromLayout] Widget m_NobodyHint = null!;

    readonly ScreenHold m_Hold = new();
    UnitInfo? m_UnitInfo;
    /// <summary>
    /// The zoom set in the layout. Each hero's zoom is worked out from it, because multiplying the
    /// current zoom would pile up the height factors.
    /// </summary>
    float m_Zoom;
    Routine? m_Celebration;

    protected override void OnCreated()
    {
        // Must be read before the first setup, which already multiplies by it.
        m_Zoom = m_AnimationAnchor.Zoom;
        SetupUnitPortrait(null);
    }

    /// <summary>An interrupted celebration must not leave the screen locked.</summary>
    protected override void OnDisabled()
    {
        // A stopped routine doesn't reach its last line, so the finished callback isn't called.
        m_Celebration?.Stop();
        m_Hold.End();
        SetupUnitPortrait(null);
    }

    public void SetupUnitPortrait(UnitInfo? hero)
    {
        m_UnitInfo = hero;
        m_HeroInfo.SetActive(hero is not null);
        m_NobodyHint.SetActive(hero is null);
        m_NewRank.Alpha = m_Light.Alpha = 0;
        UnitData? kind = hero?.GetData();
        // With a layout zoom of 2, a HeightFactor of 1.1 gives 2.2. Without a hero the factor is
        // 1.
        m_AnimationAnchor.Zoom = m_Zoom * (kind?.HeightFactor ?? 1);
        m_AnimationAnchor.Shown = kind?.TemplateName;
        m_AnimationAnchor.Figure?.Play(Idle, loop: true);
        if (hero is null || kind is null) return;
        Home.Race = ArtNames.People(kind.Race);
        m_HeroName.Text = hero.GetName();
        m_LevelText.Text = Localization.Format("unit_info_lv", hero.Level);
        m_RoleIcon.Drawing = ResourcesHelper.GetRoleIcon(kind.BattleRole, light: true);
        m_RaceIcon.Drawing = ResourcesHelper.GetRaceIcon(kind.Race, light: true);
        EvolveStarFx.ShowRank(m_Stars, hero.Rank);
    }

    /// <summary>Celebrates the rank that the hero has just reached. The screen is locked until the celebration is over.</summary>
    /// <param name="gain">the power that the hero has gained</param>
    public void AnimateRankUp(float gain, Action finished)
    {
        // Without a hero nothing is locked and finished isn't called.
        if (m_UnitInfo is not { } hero) return;
        m_Hold.IsLocked = true;
        m_Celebration = StartRoutine(CelebrateRank(hero, gain, finished));
    }

    /// <summary>Shows the hero after the celebration, with what he has gained.</summary>
    public void ShowRisen(UnitInfo hero, float gain)
    {
        SetupUnitPortrait(hero);
        ShowGains(hero, gain);
        // Comes last, because SetupUnitPortrait has set both to 0.
        m_NewRank.Alpha = m_Light.Alpha = 1;
    }

    void ShowGains(UnitInfo hero, float gain)
    {
        m_NewRankText.Text = Localization.Format("academy_new_rank", hero.Rank);
        m_NewLevelText.Text = Localization.Format("academy_new_level", GameData.Instance.Global.GetUnitMaxLevel(hero.Rank));
        m_NewPowerText.Text = Localization.Format("equipment_power_gain", UIHelper.FormatLongNumber((long)MathF.Round(gain)));
        // The rounded value decides: a gain of 0.4 would read as 0 and is hidden, 0.6 shows as 1.
        m_NewPowerText.SetActive(MathF.Round(gain) > 0);
    }

    IEnumerator CelebrateRank(UnitInfo hero, float gain, Action finished)
    {
        // The hero already has his new rank, so one star fewer is shown until the new one is
        // animated.
        EvolveStarFx.ShowRank(m_Stars, hero.Rank - 1);
        float seconds = JumpForJoy();
        m_RankUpFx.Play();
        m_Light.Scale = new Vector2(0.4f);
        m_Light.ScaleTo(1, LightSeconds).WithEase(Ease.OutBack).InRealTime();
        m_Light.FadeTo(1, LightSeconds).InRealTime();
        ShowGains(hero, gain);
        m_NewRank.Scale = new Vector2(1.6f);
        m_NewRank.ScaleTo(1, LightSeconds).WithEase(Ease.OutBack).InRealTime();
        m_NewRank.FadeTo(1, LightSeconds).InRealTime();
        // If the cheering lasts 3 seconds, the star comes after 2.2. Without a cheer clip
        // JumpForJoy returns StarSeconds, so the wait is 0.
        yield return Wait.RealSeconds(MathF.Max(0, seconds - StarSeconds));

        bool isAwake = hero.Rank > Constants.GoldToRedStarChangeRank;
        // Above the change rank the stars are counted from the first place again: rank 3 below it
        // lights index 2, and the first rank beyond it lights index 0. Clamp keeps the index
        // within the array.
        m_Stars[Math.Clamp(hero.Rank - 1 - (isAwake ? Constants.GoldToRedStarChangeRank : 0), 0, m_Stars.Length - 1)].AnimateStar(isAwake);
        m_SparksFx.Play();
        SoundController.Instance?.PlaySound("Sounds/UI/stars_one");
        yield return Wait.RealSeconds(StarSeconds);
        m_RankUpFx.Stop();
        // The lock is released before the callback, which may thus take a lock of its own.
        m_Hold.End();
        finished();
    }

    /// <returns>the duration in seconds</returns>
    public float JumpForJoy()
    {
        if (m_AnimationAnchor.Figure is not { } figure || !figure.HasClip(Cheer)) return StarSeconds;
        figure.Play(Cheer);
        // Starts at 1 because Play has already begun the first cheer.
        for (int i = 1; i < Cheers; i++) figure.Queue(Cheer);
        figure.Queue(Idle, loop: true);
        return figure.ClipLength(Cheer) * Cheers;
    }
}
