namespace Tyrmoria.Client;

/// <summary>Heroes, their abilities and equipment, the smithy and the squads.</summary>
public static partial class GameRequest
{
    public static void HeroLevelUp(string unitId, int levels, OnReply done) =>
        SendAction("UNIT.AWARD.LEVEL", CreateUnitLevelUpPayload(unitId, levels), done);
    public static void HeroRankUp(string targetUnitId, IEnumerable<string> feedUnitIds) =>
        SendAction("UNIT.FUSE", new() { ["target_id"] = targetUnitId, ["feed_ids"] = Ids(feedUnitIds) });

    public static void UpgradeAbility(string materialId, string targetUnitId, OnReply done, OnError failed) =>
        SendAction("ABILITY.LEVELUP", CreateAbilityUpgradePayload(materialId, targetUnitId), done, failed);

    public static void UpgradeAbilityByUnit(string targetUnitId, string feedUnitId, OnReply done, OnError failed) =>
        SendAction("UNIT.ABILITY.FUSE", new() { ["target_unit_id"] = targetUnitId, ["feed_unit_id"] = feedUnitId }, done, failed);

    public static void UnlockHero(string soulId, OnReply done) => SendAction("UNIT.UNLOCK", new() { ["material_id"] = soulId }, done);
    public static void UnitsDecompose(IEnumerable<string> unitIds, OnReply done) =>
        SendAction("UNIT.DECOMPOSE", new() { ["target_ids"] = Ids(unitIds) }, done);
    public static void HeroesCollectionSlotsExpand(bool isGold) =>
        SendAction("UNIT.EXPAND_SLOTS", new() { ["pay_with"] = isGold ? "gold" : "crystals" });

    public static void UseSoulStones(string materialId, int amount, OnReply done) =>
        SendAction("MATERIALS.USE", CreateUseSoulStonePayloadBody(materialId, amount), done);
    public static void SellMaterial(string id, int amount) =>
        SendAction("MATERIALS.SELL", new() { ["material_id"] = id, ["amount"] = amount });

    public static void SellEquipment(string equipmentId) => SendAction("EQUIP.SELL", new() { ["equip_id"] = equipmentId });
    public static void EquipUnit(string unitId, string equipmentId) => SendAction("EQUIP.SET", CreateEquipUnitPayload(unitId, equipmentId));
    public static void UnequipUnit(string equipmentId) => SendAction("EQUIP.UNSET", new() { ["equip_id"] = equipmentId });

    public static void EquipSwap(string unitIdA, string equipIdA, string unitIdB, string equipIdB) =>
        SendAction("EQUIP.SWAP", new() { ["unit_id_a"] = unitIdA, ["equip_id_a"] = equipIdA, ["unit_id_b"] = unitIdB, ["equip_id_b"] = equipIdB });

    /// <param name="equipmentIds">items that are used up</param>
    /// <param name="materials">materials that are used up, with their amounts</param>
    public static void SmithyEnhance(string targetItemId, IEnumerable<string> equipmentIds, IEnumerable<(string Id, int Amount)> materials, OnReply done,
        OnError? failed = null) => SendAction("SMITHY.ENHANCE", CreateSmithyEnhancePostPayload(targetItemId, equipmentIds, materials), done, failed);

    public static void RerollEquipmentAttribute(string equipId, string price, int attributeIndex, OnReply done) =>
        SendAction("SMITHY.REROLL", new() { ["equipment_id"] = equipId, ["price"] = price, ["target_attribute"] = attributeIndex }, done);

    public static void RerollEquipmentAttributeBack(string equipId, OnReply done) =>
        SendAction("SMITHY.REROLL.ROLLBACK", new() { ["equipment_id"] = equipId }, done);

    public static void KeepRerolledAttribute(string equipId, OnError failed) =>
        SendAction("SMITHY.REROLL.KEEP", new() { ["equipment_id"] = equipId }, null, failed);

    public static void UpdateArmy(PlayerArmyType army, IEnumerable<(string HeroId, int SquadIndex)> squads, OnReply? done = null) =>
        SendAction("ARMY.UPDATE", CreateUpdateArmyPayload(army, squads), done);

    static JsonObject CreateUnitLevelUpPayload(string unitId, int levels) => new() { ["unitUUID"] = unitId, ["howMuch"] = levels };
    static JsonObject CreateUseSoulStonePayloadBody(string materialId, int amount) =>
        new() { ["material_id"] = materialId, ["amount"] = amount };
    static JsonObject CreateEquipUnitPayload(string unitId, string equipmentId) =>
        new() { ["unit_id"] = unitId, ["equip_id"] = equipmentId };

    static JsonObject CreateAbilityUpgradePayload(string materialId, string targetUnitId) =>
        new() { ["unit_id"] = targetUnitId, ["material_id"] = materialId };

    static JsonObject CreateSmithyEnhancePostPayload(string targetItemId, IEnumerable<string> equipmentIds, IEnumerable<(string Id, int Amount)> materials) =>
        new()
        {
            ["feed_equipment_ids"] = Ids(equipmentIds),
            ["material_ids"] = new JsonArray([.. materials.Select(material => new JsonObject { ["id"] = material.Id, ["amount"] = material.Amount })]),
            ["equipment_id"] = targetItemId,
        };

    static JsonObject CreateUpdateArmyPayload(PlayerArmyType army, IEnumerable<(string HeroId, int SquadIndex)> squads) => new()
    {
        ["armies"] = new JsonArray(new JsonObject
        {
            ["army_id"] = (int)army,
            ["army"] = new JsonArray([.. squads.Select(squad => new JsonObject { ["hero_id"] = squad.HeroId, ["squad_index"] = squad.SquadIndex })]),
        }),
    };
}
