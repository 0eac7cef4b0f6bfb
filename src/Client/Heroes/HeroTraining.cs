namespace Tyrmoria.Client;

/// <summary>The player raises a hero level by level, each paid at once; the server hears of several together.</summary>
public static class HeroTraining
{
    /// <summary>One level more. Whoever calls it tells the server in the end: <see cref="Tell"/>, or the report of a lesson.</summary>
    public static bool TryRaise(UnitInfo hero)
    {
        if (!hero.CanLevelUp()) return false;
        (int gold, int dust) = hero.GetLevelUpPrice();
        hero.UpLevel();
        PlayerProfile.Instance.TrySpendGold(gold);
        PlayerProfile.Instance.Inventory.RemoveMaterial(MaterialsDataStorage.Instance.UnitLevelingDust?.Id, dust);
        return true;
    }

    /// <summary>
    /// The answer says what is left on the server. A difference is taken over, unless other replies were still to come when
    /// the levels were sent: what they bring would count twice.
    /// </summary>
    public static void Tell(UnitInfo hero, int levels)
    {
        if (levels <= 0) return;
        PlayerProfile player = PlayerProfile.Instance;
        string? dustId = MaterialsDataStorage.Instance.UnitLevelingDust?.Id;
        bool isAlone = !RequestsManager.Instance.HasAnyOrderedRequests();
        (int gold, int dust) = (player.Gold, player.Inventory.GetMaterialsAmount(dustId));
        GameRequest.HeroLevelUp(hero.m_DbId!, levels, reply =>
        {
            (int goldChange, int dustChange) = (reply.GetInt("gold_sync") - gold, reply.GetInt("dust_sync") - dust);
            if (!isAlone || (goldChange, dustChange) == (0, 0)) return;
            Log.Warning($"The server has {goldChange} gold and {dustChange} dust more");
            if (goldChange > 0) player.AddGold(goldChange);
            else player.TrySpendGold(-goldChange);
            if (dustChange > 0) player.Inventory.AddMaterial(dustId, dustChange);
            else player.Inventory.RemoveMaterial(dustId, -dustChange);
        });
    }
}
