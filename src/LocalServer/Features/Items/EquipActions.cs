using System.Text.Json.Nodes;

namespace Tyrmoria.LocalServer;

/// <summary>What heroes wear: one item in each slot. An item that is replaced isn't worn any more.</summary>
static class EquipActions
{
    [Answers("EQUIP.SET")]
    public static JsonObject Set(ActionContext context)
    {
        HeroState hero = context.Hero(context.Payload.Text("unit_id"));
        context.Player.Items.Wear(context.Item("equip_id"), hero);
        context.Player.CountFullSet(hero);
        return [];
    }

    [Answers("EQUIP.UNSET")]
    public static JsonObject Unset(ActionContext context)
    {
        context.Item("equip_id").HeroId = null;
        return [];
    }

    /// <summary>Two heroes exchange what each of them wore in the same slot.</summary>
    [Answers("EQUIP.SWAP")]
    public static JsonObject Swap(ActionContext context)
    {
        HeroState a = context.Hero(context.Payload.Text("unit_id_a")), b = context.Hero(context.Payload.Text("unit_id_b"));
        ItemState ofA = context.Item("equip_id_a"), ofB = context.Item("equip_id_b");
        if (ofA.HeroId != a.Id || ofB.HeroId != b.Id || ofA.Slot != ofB.Slot) throw RefusedException.OutOfStep("the heroes wear other things");
        (ofA.HeroId, ofB.HeroId) = (b.Id, a.Id);
        context.Player.CountFullSet(b);
        return [];
    }
}

partial class ActionContext
{
    /// <summary>The player's item that the payload names.</summary>
    public ItemState Item(string key) =>
        Player.Items.Equipment.GetValueOrDefault(Payload.Text(key)) ?? throw RefusedException.OutOfStep("the player has no such item");
}
