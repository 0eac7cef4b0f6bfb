using System.Text.Json.Nodes;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>For each stage of the first hour, does what a player has done by its end.</summary>
static class Start
{
    const int TacticsFrom = 6, TacticsTo = 8, LastTaughtLevel = 4;

    static PlayerProfile Player => PlayerProfile.Instance;

    public static IReadOnlyList<(string Name, Action<TutorialGroupType, Action> Run)> Stages { get; } =
    [
        ("FirstBattle", static (group, callback) => Win(group, MissionWays.FirstMission(), callback)),
        ("MageTowerRepair", RepairMageTower),
        ("ReceiveFirstHero", static (group, callback) => ReceiveHero(group, Cast.DustyStone, callback)),
        ("Tactics", PlaceHero),
        ("Mission2", static (group, callback) => Win(group, MissionWays.FirstMission()?.GetNextMissionData(), callback)),
        ("Mission3", static (group, callback) => Win(group, Player.GetFirstUncompletedMissionData(MissionDifficulty.Normal), callback)),
        ("ReceiveSecondHero", static (group, callback) => ReceiveHero(group, Cast.ColdStone, callback)),
        ("SecondHeroLevelUp", LevelUp),
        ("SecondHeroEquip", Equip),
    ];

    static void Win(TutorialGroupType group, MissionData? mission, Action callback) =>
        TutorialTestHelper.CompleteMissionStage(group, mission, callback, MissionDifficulty.Normal);

    static void RepairMageTower(TutorialGroupType group, Action callback)
    {
        Player.Base.SetBuildingRepaired(BaseBuildingType.mage_tower);
        TutorialTestHelper.Report(group, [GameRequest.CreateRepairBaseBuildingPostBody(BaseBuildingType.mage_tower)], null, callback);
    }

    static void ReceiveHero(TutorialGroupType group, string stone, Action callback)
    {
        bool hasStone = Player.Inventory.GetMaterialsAmount(stone) > 0;
        if (hasStone) Player.Inventory.RemoveMaterial(stone, 1);
        TutorialTestHelper.Report(group, hasStone ? [GameRequest.CreateUseSoulStonePostBody(stone, 1)] : null, static replies =>
        {
            if (replies is [var reply, ..]) Helper.AddPaymentResultToProfile(Helper.ParsePaymentResponse(reply.Needed("reward")));
        }, callback);
    }

    static void PlaceHero(TutorialGroupType group, Action callback)
    {
        JsonArray? actions = null;
        if (Player.FindHeroByGameDataId(Cast.Tolk) is { } hero && Player.GetArmy(PlayerArmyType.Default) is { } army
            && !army.HasUnit(hero) && !army.m_Squads.Exists(static squad => squad.m_SquadIndex is TacticsFrom or TacticsTo))
        {
            army.AddToArmy(hero, TacticsTo);
            army.MarkAsSaved();
            actions = [GameRequest.CreateUpdateArmyPostBody(PlayerArmyType.Default,
                army.m_Squads.Select(static squad => (squad.m_Hero.m_DbId!, squad.m_SquadIndex)))];
        }
        TutorialTestHelper.Report(group, actions, null, callback);
    }

    static void LevelUp(TutorialGroupType group, Action callback)
    {
        int levels = 0;
        UnitInfo? hero = Player.FindHeroByGameDataId(Cast.Saril);
        while (hero is { Level: <= LastTaughtLevel } && HeroTraining.TryRaise(hero)) levels++;
        TutorialTestHelper.Report(group, levels > 0 ? [GameRequest.CreateUnitLevelUpPostBody(hero!.m_DbId!, levels)] : null, null, callback);
    }

    static void Equip(TutorialGroupType group, Action callback)
    {
        JsonArray? actions = null;
        if (Player.FindHeroByGameDataId(Cast.Saril) is { } hero)
        {
            actions = [];
            foreach (EquipmentType slot in (ReadOnlySpan<EquipmentType>)[EquipmentType.Weapon, EquipmentType.Body])
            {
                if (Player.Inventory.GetEquipmentForUnit(slot, hero) is not [var item, ..]) continue;
                actions.Add((JsonNode)GameRequest.CreateEquipUnitPostBody(hero.m_DbId!, item.m_Id!));
                Player.Inventory.RemoveFromInventory(item);
                Player.Inventory.AddToInventory(hero.EquipItem(item), isNew: false);
            }
        }
        TutorialTestHelper.Report(group, actions, null, callback);
    }
}
