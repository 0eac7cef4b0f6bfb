using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>The values that belong to no building. Each topic has its own file; this one has the order in which they are read.</summary>
public sealed partial class GlobalData() : GameDataBase("global")
{
    protected override void OnInit(JsonElement json)
    {
        ReadScaling(json);
        ReadLeveling(json);
        ReadAbilityUpgrades(json.Object("new_ability_system"));
        ReadCollection(json);
        ReadEnhancement(json.Object("new_equipment_attributes_system"));
        ReadEconomy(json);
        ReadTimers(json);
        ReadSiege(json.Object("siege"));
        ReadCampaign(json);
        ReadUnused(json);
    }
}
