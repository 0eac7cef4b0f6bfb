using System.Diagnostics.CodeAnalysis;
using Tyrmoria.Balance;
using Tyrmoria.Core;

namespace Tyrmoria.Client;

/// <summary>Raises a hero level by level. Each level is paid at once; the server is told of several together.</summary>
public static class HeroTraining
{
    static PlayerProfile Player => PlayerProfile.Instance;
    static string? DustId => MaterialsDataStorage.Instance.UnitLevelingDust?.Id;

    /// <summary>How much the player has of the material that levels cost beside gold.</summary>
    public static int Dust => Player.Inventory.GetMaterialsAmount(DustId);

    /// <summary>The term of the notice that says why the hero can't get another level at this price; null when he can.</summary>
    internal static string? WhyNot(UnitInfo hero, (int Gold, int Dust) price) =>
        hero.IsMaxLevel() ? hero.IsMaxRank() ? "hero_reached_max_rank" : "need_up_hero_rank"
        : !Player.EnoughGold(price.Gold) ? "alert_need_resources"
        : Dust >= price.Dust ? null
        // While the market is in ruins, it sells no dust.
        : Player.Base.IsBuildingRepaired(BaseBuildingType.market) ? "not_enough_dust" : "not_enough_dust_yet";

    public static bool TryRaise(UnitInfo hero) => TryRaise(hero, out _);

    /// <summary>Raises the hero by one level. The caller has to tell the server in the end: with <see cref="Tell"/>, or with the report of a lesson.</summary>
    public static bool TryRaise(UnitInfo hero, [NotNullWhen(false)] out string? refusal)
    {
        (int Gold, int Dust) price = hero.GetLevelUpPrice();
        refusal = WhyNot(hero, price);
        if (refusal is not null) return false;
        hero.UpLevel();
        Player.TrySpendGold(price.Gold);
        Player.Inventory.RemoveMaterial(DustId, price.Dust);
        return true;
    }

    /// <summary>
    /// The reply says how much gold and dust is left on the server. A difference is taken over, unless other replies were outstanding when the levels were
    /// sent: what those bring would count twice.
    /// </summary>
    public static void Tell(UnitInfo hero, int levels)
    {
        if (levels <= 0) return;
        // In a lesson the levels are sent with its report, and by then the player may have got more.
        bool isAlone = !RequestsManager.Instance.HasAnyOrderedRequests() && !TutorialManager.Instance.IsActive();
        (int gold, int dust) = (Player.Gold, Dust);
        GameRequest.HeroLevelUp(hero.m_DbId!, levels, reply =>
        {
            if (!reply.ContainsKey("gold_sync") || !reply.ContainsKey("dust_sync")) Log.Warning("The reply to new levels doesn't tell what is left");
            else if (isAlone) Correct(reply.GetInt("gold_sync") - gold, reply.GetInt("dust_sync") - dust);
        });
    }

    /// <summary>What was spent since then stays spent, and nothing falls below zero.</summary>
    static void Correct(int gold, int dust)
    {
        if ((gold, dust) == (0, 0)) return;
        Log.Warning($"The server has {gold} gold and {dust} dust more");
        if (gold > 0) Player.AddGold(gold);
        else if (gold < 0) Player.SetGold(Math.Max(0, Player.Gold + gold));
        if (dust > 0) Player.Inventory.AddMaterial(DustId, dust);
        else if (dust < 0) Player.Inventory.RemoveMaterial(DustId, Math.Min(-dust, Dust));
    }
}
