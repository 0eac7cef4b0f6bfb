namespace Tyrmoria.Client;

/// <summary>
/// Gold and crystals. The game subtracts what the player spends at once, before the server hears of it, and the server calculates the same amounts.
/// </summary>
public sealed partial class PlayerProfile
{
    public static event Action? OnGoldAmountChanged;
    public static event Action? OnGemsAmountChanged;

    /// <summary>How many crystals were spent, for quests that count them.</summary>
    public static event Action<int>? OnCrystalsSpent;

    int m_Gold, m_Gems;

    public int Gold
    {
        get => m_Gold;
        private set
        {
            m_Gold = value;
            OnGoldAmountChanged.RaiseSafely();
        }
    }

    public int Gems
    {
        get => m_Gems;
        private set
        {
            m_Gems = value;
            OnGemsAmountChanged.RaiseSafely();
        }
    }

    public bool EnoughGold(int amount, bool redirectToShopOnFail = false) =>
        Enough(m_Gold, amount, redirectToShopOnFail, static () => Localization.Get("alert_need_resources"), MaterialsDataStorage.Instance.Gold);

    public bool EnoughGems(int amount, bool redirectToShopOnFail = false) =>
        Enough(m_Gems, amount, redirectToShopOnFail, CrystalSources.NotEnough, MaterialsDataStorage.Instance.Crystals);

    public bool TrySpendGold(int amount, bool redirectToShopOnFail = false)
    {
        if (!EnoughGold(amount, redirectToShopOnFail)) return false;
        Gold -= amount;
        return true;
    }

    public bool TrySpendGems(int amount, bool redirectToShopOnFail = false)
    {
        if (!EnoughGems(amount, redirectToShopOnFail)) return false;
        OnCrystalsSpent.RaiseSafely(amount);
        Gems -= amount;
        return true;
    }

    public void AddGold(int amount)
    {
        if (amount > 0) Gold = FormulaHelper.Sum(m_Gold, amount);
    }

    public void AddGems(int amount)
    {
        if (amount > 0) Gems = FormulaHelper.Sum(m_Gems, amount);
    }

    public void SetGold(int value) => Gold = value;
    public void SetGems(int value) => Gems = value;

    static bool Enough(int owned, int amount, bool redirect, Func<string> notice, MaterialData? currency)
    {
        if (amount >= 0 && owned >= amount) return true;
        if (redirect) Navigator.Current.TellShortOf(currency?.Id ?? "", notice());
        return false;
    }
}
