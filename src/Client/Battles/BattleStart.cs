using Tyrmoria.Battle;

namespace Tyrmoria.Client;

/// <summary>
/// The player stands on the field and asks to begin. Whoever waits is answered once: the battle begins, or it was refused and
/// a notice leads out of it. An error that nobody here knows answers nothing yet; the same call may still succeed.
/// </summary>
public sealed class BattleStart(Contexts contexts, JsonObject unitsCheck, Action<BattleStartResult> callback)
{
    Action<BattleStartResult>? m_Callback = callback;

    public Contexts Contexts => contexts;

    /// <summary>Each hero on the field with level and rank.</summary>
    public JsonObject UnitsCheck => unitsCheck;

    public void Load() => Answer(BattleStartResult.Load);

    /// <summary>For the codes that a kind of battle knows.</summary>
    /// <returns>that the error is dealt with</returns>
    public bool Refuse(string notice) => Refuse(notice, BattleStartHelper.ExitScene);

    /// <summary>Whoever only has to wait for his turn isn't sent home.</summary>
    /// <returns>that the error is dealt with</returns>
    public bool AskToWait(string notice) => Refuse(notice, BattleStartHelper.StepBack);

    bool Refuse(string notice, Action leave)
    {
        Answer(BattleStartResult.Stop);
        Navigator.Current.Toast(notice, leave);
        return true;
    }

    /// <summary>The player has no guild any more; then nothing that was begun for it can go on.</summary>
    /// <returns>that the error is dealt with</returns>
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
