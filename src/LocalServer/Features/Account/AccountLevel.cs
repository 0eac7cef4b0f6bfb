namespace Tyrmoria.LocalServer;

partial class PlayerState
{
    /// <summary>Adds experience to the account and to the ratings.</summary>
    public void AddExperience(int amount)
    {
        GlobalData global = GameData.Instance.Global;
        Renown.Add(amount, Now);
        if (Account.Level >= global.MaxAccountLevel) return;
        Account.Experience += amount;
        foreach ((int, int) reached in FormulaHelper.CalculateAccountLevels(Account.Level, Account.Experience, global))
        {
            (Account.Level, Account.Experience) = reached;
            Count(Deed.AccountLevelReached(Account.Level));
        }
    }
}
