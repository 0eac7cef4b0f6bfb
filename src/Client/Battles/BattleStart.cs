using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>
/// The player has arranged the army and wants to begin. The callback is called once: the battle begins, or it was refused and a notice leads out of it. After
/// an error that isn't known here it isn't called yet, because the same call may still succeed.
/// </summary>
public sealed class BattleStart(Contexts contexts, JsonObject unitsCheck, Action<BattleStartResult> callback)
{
    Action<BattleStartResult>? m_Callback = callback;

    public Contexts Contexts => contexts;

    /// <summary>Each hero on the field with level and rank.</summary>
    public JsonObject UnitsCheck => unitsCheck;

    public void Load() => Answer(BattleStartResult.Load);

    /// <summary>For the error codes that a kind of battle knows.</summary>
    /// <returns>true: the error is handled</returns>
    public bool Refuse(string notice) => Refuse(notice, BattleStartHelper.ExitScene);

    /// <summary>Leads back only to the page before the battle, because the player just has to wait.</summary>
    /// <returns>true: the error is handled</returns>
    public bool AskToWait(string notice) => Refuse(notice, BattleStartHelper.StepBack);

    bool Refuse(string notice, Action leave)
    {
        Answer(BattleStartResult.Stop);
        Navigator.Current.Toast(notice, leave);
        return true;
    }

    /// <summary>The player has no guild any more, so a battle for the guild can't go on.</summary>
    /// <returns>true: the error is handled</returns>
    public bool LeaveGuild()
    {
        Answer(BattleStartResult.Stop);
        Helper.ClearGuildWithAlert(BattleStartHelper.ExitScene);
        return true;
    }

    void Answer(BattleStartResult result)
    {
        Action<BattleStartResult>? callback = m_Callback;
        m_Callback = null;
        callback?.Invoke(result);
    }
}
