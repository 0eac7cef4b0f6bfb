namespace Tyrmoria.Client;

/// <summary>Levels are paid and counted at once. The server hears of several together, when the player has had enough.</summary>
public static class HeroTraining
{
    static PlayerProfile Player => PlayerProfile.Instance;
    static string? Dust => MaterialsDataStorage.Instance.UnitLevelingDust?.Id;

    /// <summary>One level, if it is allowed and can be paid.</summary>
    public static bool LevelUp(UnitInfo hero)
    {
        if (!hero.CanLevelUp()) return false;
        (int gold, int dust) = hero.GetLevelUpPrice();
        Player.TrySpendGold(gold);
        Player.Inventory.RemoveMaterial(Dust, dust);
        hero.UpLevel();
        return true;
    }

    /// <summary>Tells the levels that were gained since the last time. Where the server reckons differently, its word counts.</summary>
    public static void SendLevels(UnitInfo hero, int levels)
    {
        if (levels <= 0) return;
        (int gold, int dust) = (Player.Gold, Player.Inventory.GetMaterialsAmount(Dust));
        GameRequest.HeroLevelUp(hero.m_DbId!, levels, reply =>
        {
            // The player may have gone on spending, so only the difference is made up for.
            int goldMore = reply.GetInt("gold_sync") - gold, dustMore = reply.GetInt("dust_sync") - dust;
            if (goldMore < 0) Player.TrySpendGold(-goldMore);
            else Player.AddGold(goldMore);
            if (dustMore < 0) Player.Inventory.RemoveMaterial(Dust, -dustMore);
            else Player.Inventory.AddMaterial(Dust, dustMore);
        });
    }
}
