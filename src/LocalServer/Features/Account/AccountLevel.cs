namespace Tyrmoria.LocalServer;

partial class PlayerState
{
    /// <summary>The account's experience, level by level, as the client reckons it as well.</summary>
    public void AddExperience(int amount)
    {
        GlobalData global = GameData.Instance.Global;
        Renown.Add(amount, Now);
        if (Account.Level >= global.MaxAccountLevel) return;
        Account.Experience += amount;
        for (int next; Account.Experience >= (next = FormulaHelper.CalculateAccountExp(Account.Level, global));)
        {
            Account.Experience -= next;
            Account.Level++;
            Count(Deed.AccountLevelReached(Account.Level));
        }
    }
}
