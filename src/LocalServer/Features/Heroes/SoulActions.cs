using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

static class SoulActions
{
    [Answers("UNIT.UNLOCK")]
    public static JsonObject Call(ActionContext context)
    {
        PlayerState player = context.Player;
        if (MaterialsDataStorage.Instance.GetById(context.Payload.Text("material_id")) is not { MaterialType: MaterialType.Soul } soul
            || UnitsDataStorage.Instance.GetById(soul.UnitId) is not { } unit) throw RefusedException.NotUnderstood("there is no such soul");
        if (player.Heroes.Owned.Count >= player.Heroes.Slots) throw RefusedException.OutOfStep("there is no room for another hero");
        player.Purse.SpendMaterial(soul, GameData.Instance.Global.GetSoulsToUnlockAmount(unit.Rarity));
        return new JsonObject { ["heroes"] = player.Hire(unit) is { } hero ? new JsonArray(hero.Tell()) : [], ["equipment"] = new JsonArray() };
    }
}
