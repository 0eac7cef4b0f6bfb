using Tyrmoria.Balance;

namespace Tyrmoria.LocalServer;

/// <summary>The one place where gold, crystals and materials come and go. Nothing falls below 0 or overflows.</summary>
static class Purse
{
    public static void SpendGold(PlayerState player, int amount) => player.Gold -= Checked(amount, player.Gold, "gold");
    public static void SpendCrystals(PlayerState player, int amount) => player.Crystals -= Checked(amount, player.Crystals, "crystals");

    public static void AddGold(PlayerState player, int amount) => player.Gold = Sum(player.Gold, amount);
    public static void AddCrystals(PlayerState player, int amount) => player.Crystals = Sum(player.Crystals, amount);

    public static int Amount(PlayerState player, MaterialData? material) => material is null ? 0 : player.Materials.GetValueOrDefault(material.Id);

    public static void AddMaterial(PlayerState player, MaterialData material, int amount)
    {
        switch (material.MaterialType)
        {
            case Core.MaterialType.Gold: AddGold(player, amount); break;
            case Core.MaterialType.Crystals: AddCrystals(player, amount); break;
            default: player.Materials[material.Id] = Sum(player.Materials.GetValueOrDefault(material.Id), amount); break;
        }
    }

    public static void SpendMaterial(PlayerState player, MaterialData material, int amount)
    {
        int left = Amount(player, material) - Checked(amount, Amount(player, material), material.Id);
        if (left > 0) player.Materials[material.Id] = left;
        else player.Materials.Remove(material.Id);
    }

    static int Checked(int amount, int owned, string what) =>
        amount >= 0 && amount <= owned ? amount : throw RefusedException.OutOfStep($"not enough {what}: {amount} of {owned}");

    static int Sum(int owned, int amount) => amount >= 0 ? (int)Math.Min((long)owned + amount, int.MaxValue) : throw new ArgumentOutOfRangeException(nameof(amount), amount, "Only gains are added");
}
