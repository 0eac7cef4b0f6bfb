using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>What helps whoever leads his heroes by hand, while he does. It stands beside the portraits and covers nobody.</summary>
sealed class HandTips : BehaviourOn<Slate>
{
    /// <summary>So long somebody is in danger before it is said: most hands are faster.</summary>
    const float Patience = 0.5f;

    /// <summary>So long the word of the pause stands there, and in so many fights: whoever looks at the fight doesn't look into the corner.</summary>
    const float ReadingSeconds = 8;
    const int FightsWithPause = 3;

    [FromLayout] Label m_Text = null!;

    float m_InDanger, m_Read;

    /// <summary>He has used ultimates after the lessons, and was told how to do it in peace.</summary>
    public static bool IsHand => TimesTold > 0;

    static int TimesTold
    {
        get => LocalPlayerPrefs.GetGlobalInt(GlobalPlayerPrefKey.told_of_orders);
        set => LocalPlayerPrefs.SetGlobalInt(GlobalPlayerPrefKey.told_of_orders, value);
    }

    /// <summary>He has given an order in the pause.</summary>
    public static void Know() => TimesTold = FightsWithPause;

    /// <summary>He has pressed portraits with the keys 1 to 5, and nobody needs to praise them to him.</summary>
    public static bool KnowsKeys
    {
        get => LocalPlayerPrefs.GetGlobalBool(GlobalPlayerPrefKey.knows_keys);
        set => LocalPlayerPrefs.SetGlobalBool(GlobalPlayerPrefKey.knows_keys, value);
    }

    /// <param name="isEarly">one of the missions in which a player learns whom to press</param>
    /// <returns>what is shown now, if anything</returns>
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

    /// <summary>Once in a fight, in a moment in which he has nothing to do. Hands had learned it only from their first defeat.</summary>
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
