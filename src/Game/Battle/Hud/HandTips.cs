using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Tips for a player who uses ultimates by hand, during the fight. They stand beside the portraits and cover no fighter.</summary>
sealed class HandTips : BehaviourOn<Slate>
{
    /// <summary>Seconds for which a hero must be in danger before the tip appears: most players react faster.</summary>
    const float Patience = 0.5f;

    /// <summary>How long the tip about the pause is shown, and in how many fights: a player who watches the fight doesn't look into the corner.</summary>
    const float ReadingSeconds = 8;
    const int FightsWithPause = 3;

    [FromLayout] Label m_Text = null!;

    float m_InDanger, m_Read;

    /// <summary>The player has used ultimates after the lessons, and was told that this also works during the pause.</summary>
    public static bool IsHand => TimesTold > 0;

    static int TimesTold
    {
        get => LocalPlayerPrefs.GetGlobalInt(GlobalPlayerPrefKey.told_of_orders);
        set => LocalPlayerPrefs.SetGlobalInt(GlobalPlayerPrefKey.told_of_orders, value);
    }

    /// <summary>Call this when the player has pressed a portrait during the pause: the tip is no longer needed.</summary>
    public static void Know() => TimesTold = FightsWithPause;

    /// <summary>The player has pressed portraits with the keys 1 to 5, so no tip needs to mention them.</summary>
    public static bool KnowsKeys
    {
        get => LocalPlayerPrefs.GetGlobalBool(GlobalPlayerPrefKey.knows_keys);
        set => LocalPlayerPrefs.SetGlobalBool(GlobalPlayerPrefKey.knows_keys, value);
    }

    /// <param name="isEarly">this is one of the missions in which a player learns which portrait to press</param>
    /// <returns>the tip to show now, or null</returns>
    public string? Find(Contexts battle, UltimateButton[] portraits, bool isEarly)
    {
        (UnitEntity Hurt, UnitEntity Helper)? rescue = isEarly ? GoodMoment.FindRescue(battle) : null;
        m_InDanger = rescue is null ? 0 : m_InDanger + GameTime.DeltaTime;
        if (rescue is var (hurt, helper))
            return m_InDanger < Patience ? null : m_Text.Text = hurt == helper ? Localization.Format("battle_rescue_self", NameOf(hurt))
                : Localization.Format("battle_rescue", NameOf(hurt), NameOf(helper));
        return IsTimeForPause(battle, portraits) ? m_Text.Text = Localization.Get("battle_hand_pause") : null;
    }

    static string NameOf(UnitEntity hero) => Localization.Get(hero.unitInfo.Data.Name ?? "");

    /// <summary>
    /// Whether to show the tip about the pause: once in a fight, beginning while no ultimate
    /// is ready. Otherwise players would learn of it only after their first defeat.
    /// </summary>
    bool IsTimeForPause(Contexts battle, UltimateButton[] portraits)
    {
        if (TimesTold >= FightsWithPause || m_Read > ReadingSeconds || !BattleLogic.IsPauseAvailable(battle)
            || !Array.Exists(portraits, static portrait => portrait.WasPressed)
            || (m_Read == 0 && Array.Exists(portraits, static portrait => portrait.IsReady))) return false;
        m_Read += GameTime.DeltaTime;
        if (m_Read > ReadingSeconds) TimesTold++;
        return true;
    }
}
