using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class HeroPlaceActions
{
    [Answers("UNIT.EXPAND_SLOTS")]
    public static JsonObject Expand(ActionContext context)
    {
        HeroesState heroes = context.Player.Heroes;
        GlobalData rules = GameData.Instance.Global;
        string money = context.Payload.Text("pay_with");
        if (money == "gold") context.Player.Purse.SpendGold(rules.GetCollectionExpandGoldPrice(heroes.SlotsStep));
        else if (money == "crystals") context.Player.Purse.SpendCrystals(rules.GetCollectionExpandCrystalsPrice(heroes.SlotsStep));
        else throw RefusedException.OutOfStep($"places are not sold for '{money}'");
        heroes.SlotsStep++;
        heroes.Slots += rules.CollectionSlotsExpandStepSize;
        return [];
    }
}
