using Tyrmoria.Balance;

namespace Tyrmoria.LocalServer;

static class AccountLevel
{
    /// <summary>The account's experience, level by level, as the client reckons it as well.</summary>
    public static void AddExperience(this AccountState account, int amount)
    {
        GlobalData global = GameData.Instance.Global;
        if (account.Level >= global.MaxAccountLevel) return;
        account.Experience += amount;
        for (int next; account.Experience >= (next = FormulaHelper.CalculateAccountExp(account.Level, global)); account.Level++) account.Experience -= next;
    }
}
