namespace Tyrmoria.DevTools;

/// <summary>The player sells what there is too much of, and calls heroes from their souls.</summary>
sealed class BagMoves : Moves
{
    static Inventory Bag => PlayerProfile.Instance.Inventory;

    [Often(4)]
    public bool SellItem(Random dice) =>
        Bag.GetEquipmentItems(sort: false, includeEquipped: false) is { Count: > 0 } items && Sales.TrySell(items[dice.Next(items.Count)]);

    [Often(4)]
    public bool SellMaterial(Random dice)
    {
        MaterialPlayerItem[] stacks = [.. Bag.GetMaterials().OfType<MaterialPlayerItem>().Where(static stack => Sales.Batches(stack) > 0)];
        if (stacks.Length == 0) return false;
        MaterialPlayerItem stack = stacks[dice.Next(stacks.Length)];
        return Sales.TrySell(stack, dice.Next(1, Math.Min(3, Sales.Batches(stack)) + 1));
    }

    public bool CallHero(Random dice) => Bag.GetSouls().OfType<MaterialPlayerItem>().FirstOrDefault(Souls.AreEnough) is { } souls && Souls.TryCall(souls);
}
