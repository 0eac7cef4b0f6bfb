using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>The one place where gold, crystals and materials come and go. Nothing falls below 0 or overflows.</summary>
[StoredAs("purse")]
public sealed class PurseState : PlayerPart
{
    public int Gold { get; set; }
    public int Crystals { get; set; }
    public Dictionary<string, int> Materials { get; init; } = [];

    /// <summary>Called when crystals are spent, for quests that count them.</summary>
    internal Action<int>? CrystalsSpent;

    internal override void Begin(PlayerState player, DateTime now)
    {
        (Gold, Crystals) = (NewPlayer.Start.Gold, NewPlayer.Start.Crystals);
        foreach ((string material, int amount) in NewPlayer.Start.Materials) Materials[material] = amount;
    }

    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        profile["gold"] = Gold;
        profile["crystals"] = Crystals;
    }

    public void SpendGold(int amount) => Gold -= Checked(amount, Gold, "gold");
    public void SpendCrystals(int amount)
    {
        Crystals -= Checked(amount, Crystals, "crystals");
        CrystalsSpent?.Invoke(amount);
    }

    /// <summary>Spends gold, crystals or a material, depending on the kind of money.</summary>
    public void Spend(MaterialData money, int amount)
    {
        if (money.Receipt == Receipt.Gold) SpendGold(amount);
        else if (money.Receipt == Receipt.Crystals) SpendCrystals(amount);
        else SpendMaterial(money, amount);
    }

    public void AddGold(int amount) => Gold = Sum(Gold, amount);
    public void AddCrystals(int amount) => Crystals = Sum(Crystals, amount);

    public int Amount(MaterialData? material) => material is null ? 0 : Materials.GetValueOrDefault(material.Id);

    public void AddToStack(MaterialData material, int amount) => Materials[material.Id] = Sum(Materials.GetValueOrDefault(material.Id), amount);

    public void SpendMaterial(MaterialData material, int amount)
    {
        int left = Amount(material) - Checked(amount, Amount(material), material.Id);
        if (left > 0) Materials[material.Id] = left;
        else Materials.Remove(material.Id);
    }

    static int Checked(int amount, int owned, string what) =>
        amount >= 0 && amount <= owned ? amount : throw RefusedException.OutOfStep($"not enough {what}: {amount} of {owned}");

    static int Sum(int owned, int amount) => amount >= 0 ? FormulaHelper.Sum(owned, amount)
        : throw new ArgumentOutOfRangeException(nameof(amount), amount, "Only gains are added");
}

partial class PlayerState
{
    public PurseState Purse
    {
        get
        {
            PurseState purse = Part<PurseState>();
            purse.CrystalsSpent ??= amount => Count(Deed.CrystalsSpent(amount));
            return purse;
        }
    }
}
