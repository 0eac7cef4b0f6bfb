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

    /// <summary>Maren keeps one set. For each other slot, another hero wears the best item.</summary>
    static void Scatter(PlayerProfile player)
    {
        UnitInfo maren = player.GetHero("hero-maren")!;
        Queue<string> others = new(["hero-spark", "hero-bell", "hero-bako", "hero-sikka", "hero-edge", "hero-nilu"]);
        for (EquipmentType slot = 0; slot < EquipmentType.Count; slot++)
        {
            if (slot is not (EquipmentType.Head or EquipmentType.Legs)) player.Inventory.AddToInventory(maren.UnequipItem(slot), isNew: false);
            UnitInfo other = player.GetHero(others.Dequeue())!;
            while (HeroOutfit.FindBetter(maren, slot)?.Item is { } better)
            {
                player.Inventory.RemoveFromInventory(better);
                if (other.GetEquippedItem(slot) is null) other.EquipItem(better);
            }
        }
    }

    protected override void Describe()
    {
        Add("skills", static () => Open("maren"));
        Add("the best hangs on others", static () =>
        {
            Scatter(SampleHeroes.Enter(static told => (told["units"]![0]!["level"], told["units"]![0]!["rank"]) = (60, 10)));
            Hero.Show(PlayerProfile.Instance.GetHero("hero-maren")!);
        });
        Add("weapons", static () => OpenWeapons("maren"));
        Add("weapons with long names", static () =>
        {
            Open("maren", static told =>
            {
                Queue<string> names = new(EquipmentDataStorage.Instance.Records.Where(static item => item.Type == EquipmentType.Weapon)
                    .OrderByDescending(static item => Localization.Get(item.Name ?? "").Length).Select(static item => item.Id));
                foreach (JsonObject item in told["inventory"]!["equipment"]!.AsArray().OfType<JsonObject>())
                    if (item["unit_id"] is null && EquipmentDataStorage.Instance.GetById((string?)item["reference_id"])?.Type == EquipmentType.Weapon)
                        item["reference_id"] = names.Dequeue();
            });
            Hero.UnitView.SelectEquipmentSlot(EquipmentType.Weapon);
        });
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
            // The hero with the longest text.
            Hero.Open(UnitsDataStorage.Instance.GetHeroesByRace().Where(hero => player.FindHeroByGameDataId(hero.Id) is null && !Souls.CanCallAnew(hero))
                .MaxBy(static hero => HeroSources.Tell(hero).Length));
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
