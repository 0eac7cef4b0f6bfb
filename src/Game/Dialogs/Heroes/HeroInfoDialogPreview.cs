using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

sealed class HeroInfoDialogPreview : Preview
{
    static HeroInfoDialog Hero => Dialog<HeroInfoDialog>();

    static void Open(string id, Action<JsonObject>? change = null)
    {
        PlayerProfile player = SampleHeroes.Enter(change);
        Hero.Show(player.GetHero("hero-" + id)!, HeroInfoDialog.CyclingMode.Army, player.GetArmyUnitsList(PlayerArmyType.Default));
    }

    static void OpenWeapons(string id)
    {
        Open(id);
        Hero.UnitView.SelectEquipmentSlot(EquipmentType.Weapon);
    }

    /// <summary>Nothing in the bags, and hardly any money.</summary>
    static void MakePoor(JsonObject told)
    {
        told["gold"] = 40;
        told["inventory"]!["equipment"] = new JsonArray();
        told["inventory"]!["materials"] = new JsonArray();
        foreach (JsonNode? hero in told["units"]!.AsArray()) hero!["level"] = 1;
    }

    protected override void Describe()
    {
        Add("skills", static () => Open("maren"));
        Add("weapons", static () => OpenWeapons("maren"));
        Add("dressed", static () =>
        {
            Open("maren", static told => (told["units"]![0]!["level"], told["units"]![0]!["rank"]) = (120, 9));
            HeroInfoView view = Hero.UnitView;
            foreach (EquipmentType slot in Enum.GetValues<EquipmentType>())
                if (view.GetItemSlot(slot)?.Item is { } worn) view.OnUnequipItem(worn);
            view.OnEquipItem(PlayerProfile.Instance.Inventory.GetEquipmentForUnit(EquipmentType.Weapon, PlayerProfile.Instance.GetHero("hero-maren")!)[0]);
        });
        Add("attributes", static () =>
        {
            Open("saril");
            Hero.SelectTab((int)HeroInfoDialog.TabType.Attributes);
        });
        Add("history", static () =>
        {
            Open("adela");
            Hero.SelectTab((int)HeroInfoDialog.TabType.History);
        });
        Add("poor", static () =>
        {
            Open("tolk", MakePoor);
            Hero.UnitView.SelectEquipmentSlot(EquipmentType.Head);
        });
        Add("not_owned", static () =>
        {
            SampleHeroes.Enter();
            Hero.Show(new UnitInfo(UnitsDataStorage.Instance.GetHeroesOf(UnitRace.Vortan)[0]), HeroInfoDialog.CyclingMode.Collection);
        });
        Add("where from", static () =>
        {
            PlayerProfile player = SampleHeroes.Enter();
            Hero.Open(UnitsDataStorage.Instance.GetHeroesByRace().First(hero => player.FindHeroByGameDataId(hero.Id) is null && !Souls.CanCallAnew(hero)));
        }, press: "SourcesButton");
        Add("souls", static () =>
        {
            SampleHeroes.Enter();
            UnitData kind = UnitsDataStorage.Instance.GetHeroesOf(UnitRace.Vortan)[0];
            PlayerProfile.Instance.Inventory.AddMaterial(kind.SoulData!.Id, Souls.Needed(kind.SoulData));
            Hero.Open(kind);
        });
        Add("at_cap", static () => Open("maren", static told => told["units"]![0]!["level"] = GameData.Instance.Global.GetUnitMaxLevel(4)));
        Add("ability", static () => Open("osric"), press: "UltimateAbilityView");
        Add("sets", static () => Open("maren"), press: "SetsView");
    }
}
