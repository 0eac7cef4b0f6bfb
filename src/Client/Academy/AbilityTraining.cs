namespace Tyrmoria.Client;

/// <summary>
/// Scrolls, or other heroes of the same kind, raise a hero's abilities. The server draws which ability grows, so nothing is paid before its reply.
/// </summary>
public static class AbilityTraining
{
    static PlayerProfile Player => PlayerProfile.Instance;
    static GlobalData Rules => GameData.Instance.Global;

    /// <summary>The scrolls that can still teach the hero something, then the player's other heroes of the same kind.</summary>
    public static List<IAbilityUpgradeResource> ResourcesFor(UnitInfo hero)
    {
        int least = hero.GetMinimalAbilityLevel();
        return
        [
            .. Rules.AbilityUpgradeConditions.Where(rule => rule.Serves(least))
                .Select(static rule => Player.Inventory.GetMaterial(rule.m_MaterialId)).OfType<MaterialPlayerItem>().Distinct(),
            .. Player.PlayerHeroes.Values.Where(other => other != hero && other.GameDataId == hero.GameDataId),
        ];
    }

    /// <summary>Whether a lesson can raise an ability that is at this level now.</summary>
    /// <param name="resource">null asks whether any resource can</param>
    public static bool CanGrow(UnitInfo hero, int level, IAbilityUpgradeResource? resource) =>
        level < hero.AbilityCap && (resource is not MaterialPlayerItem scroll || Rules.UpgradeWith(scroll.m_Data.Id)?.Serves(level) == true);

    public static int PriceOf(IAbilityUpgradeResource resource) =>
        resource is MaterialPlayerItem scroll ? Rules.GetAbilityUpgradePriceWithMaterial(scroll.m_Data.Id) : Rules.AbilityUpgradePriceWithHero;

    /// <summary>The cheapest scroll that can still teach the hero something, whether or not the player has one left.</summary>
    public static AbilityUpgradeConditions? FindPlainest(UnitInfo hero) =>
        Rules.AbilityUpgradeConditions.Where(rule => rule.Serves(hero.GetMinimalAbilityLevel())).MinBy(static rule => rule.m_Price);

    /// <summary>A scroll that teaches the hero for less gold than this one, or null.</summary>
    public static AbilityUpgradeConditions? FindPlainer(UnitInfo hero, MaterialPlayerItem scroll) =>
        FindPlainest(hero) is { } plainest && plainest.m_Price < PriceOf(scroll) ? plainest : null;

    /// <summary>The player has enough of the resource, and enough gold.</summary>
    public static bool CanPay(IAbilityUpgradeResource resource) => Player.Gold >= PriceOf(resource)
        && (resource is not MaterialPlayerItem scroll || scroll.Amount >= Rules.GetAbilityUpgradeRequiredMaterialAmount(scroll.m_Data.Id));

    /// <summary>For the marks on buttons: the player can pay a lesson for this hero now, and it doesn't use up a hero whom the next rank needs.</summary>
    public static bool CanTrain(UnitInfo hero) => hero.CanUpgradeAbilities()
        && ResourcesFor(hero).Exists(resource => CanPay(resource) && (resource is not UnitInfo echo || HeroRanks.Spares(hero, echo)));

    /// <summary>A player without enough gold is led to where there is more.</summary>
    /// <param name="resource">a stack of scrolls, or a hero</param>
    /// <param name="done">called with the type of the ability that has grown, or <see cref="Constants.BaseAttackType"/></param>
    /// <param name="refused">called when there was nothing to learn</param>
    /// <returns>whether a request was sent</returns>
    public static bool TryRaise(UnitInfo hero, IAbilityUpgradeResource resource, Action<int>? done = null, Action? refused = null)
    {
        int price = PriceOf(resource);
        if (resource is MaterialPlayerItem scroll)
        {
            string id = scroll.m_Data.Id;
            int amount = Rules.GetAbilityUpgradeRequiredMaterialAmount(id);
            if (scroll.Amount < amount || !Player.EnoughGold(price, redirectToShopOnFail: true)) return false;
            GameRequest.UpgradeAbility(id, hero.m_DbId!, reply => Learn(reply, () => Player.Inventory.RemoveMaterial(id, amount)),
                error => IsRefusal(error, ErrorCode.ScrollTeachesNothing));
            return true;
        }
        if (resource is not UnitInfo teacher || !Player.EnoughGold(price, redirectToShopOnFail: true)) return false;
        Player.TakeOutOfArmies(teacher);
        GameRequest.UpgradeAbilityByUnit(hero.m_DbId!, teacher.m_DbId!,
            reply => Learn(reply, () => Player.RemoveHero(teacher)), error => IsRefusal(error, ErrorCode.HeroTeachesNothing));
        return true;

        void Learn(JsonObject reply, Action useUp)
        {
            Player.TrySpendGold(price);
            useUp();
            int type = reply.GetInt("type", -1);
            Grow(hero, type, reply);
            done?.Invoke(type);
        }

        bool IsRefusal(Error error, int code)
        {
            if (error.m_ServerErrorCode != code) return false;
            refused?.Invoke();
            return true;
        }
    }

    static void Grow(UnitInfo hero, int type, JsonObject reply)
    {
        if (type == Constants.BaseAttackType)
        {
            hero.UpBaseAttackLevel();
            QuestsManager.Instance.Count(Deed.AbilityUpgraded(hero.AttackLevel));
        }
        else if (hero.GetAbility((AbilityType)type) is { } ability)
        {
            ability.UpdateState(reply);
            QuestsManager.Instance.Count(Deed.AbilityUpgraded(ability.m_Level));
        }
        else Log.Error($"The server raised ability {type}, which {hero.GetName()} doesn't have");
    }
}
