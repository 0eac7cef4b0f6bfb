namespace Tyrmoria.DevTools;

/// <summary>The chests in the castle.</summary>
sealed class ChestMoves : Moves
{
    static PlayerProfile Player => PlayerProfile.Instance;

    public override void CatchUp() => Player.GoOnThawing();

    public bool OpenThawedChest(Random dice) => Open(Find(LootboxState.Opened, dice));

    [Often(2)]
    public bool HurryChest(Random dice) => Open(Find(dice.Next(2) == 0 ? LootboxState.Closed : LootboxState.Opening, dice));

    static LootboxInfo? Find(LootboxState state, Random dice)
    {
        Player.GoOnThawing();
        LootboxInfo[] chests = [.. Player.Lootboxes.OfType<LootboxInfo>().Where(chest => chest.GetState() == state)];
        return chests.Length > 0 ? chests[dice.Next(chests.Length)] : null;
    }

    static bool Open(LootboxInfo? chest)
    {
        if (chest is null || !Player.EnoughGems(chest.GetInstantOpenPrice())) return false;
        Session.Current.Wait(done => Player.TryOpenLootbox(chest, _ => done()));
        return true;
    }
}
