using Tyrmoria.Core;

namespace Tyrmoria.Game;

sealed class HeroInfoDialogPreview : Preview
{
    static readonly HeroModel s_Maren = new("Maren", "maren", UnitRace.Human, BattleRole.Warrior)
    {
        Rank = 4,
        Level = 36,
        Power = 12480,
        LevelUp = new LevelUpModel(1240, 62, 2310),
        Equipment = new Dictionary<EquipmentType, ItemLook>
        {
            [EquipmentType.Head] = new("i_helmet_that_held", ItemQuality.Epic) { Level = 5 },
            [EquipmentType.Body] = new("i_mail_of_the_old_bridge", ItemQuality.Rare) { Level = 3 },
            [EquipmentType.Weapon] = new("i_last_word", ItemQuality.Legendary) { Level = 8, CanEnhance = true },
            [EquipmentType.Hands] = new("i_masons_gloves", ItemQuality.Uncommon),
            [EquipmentType.Amulet] = new("i_tear_that_never_froze", ItemQuality.Epic) { Level = 1 },
        },
        Candidates = new Dictionary<EquipmentType, EquipmentModel[]>
        {
            [EquipmentType.Hands] = [new("Goodhand", new("i_goodhand", ItemQuality.Legendary) { IsNew = true }, "+310 health")],
            [EquipmentType.Weapon] =
            [
                new("Embersplitter", new("i_embersplitter", ItemQuality.Legendary) { Level = 4, Wearer = "ragga", IsNew = true }, "+240 attack"),
                new("Hammer That Woke Hills", new("i_hammer_that_woke_hills", ItemQuality.Epic) { Level = 6, IsNew = true }, "+205 attack"),
                new("Staff That Stopped Rain", new("i_staff_that_stopped_rain", ItemQuality.Epic) { Level = 2, Wearer = "osric" }, "+190 attack"),
                new("Axe of the North Gate", new("i_axe_of_the_north_gate", ItemQuality.Rare) { Level = 3 }, "+164 attack"),
                new("Bow of the Green Wood", new("i_bow_of_the_green_wood", ItemQuality.Rare) { Level = 1 }, "+150 attack"),
                new("Mason's Hammer", new("i_masons_hammer", ItemQuality.Uncommon), "+96 attack"),
                new("Guard's Spare Sword", new("i_guards_spare_sword", ItemQuality.Uncommon), "+90 attack"),
                new("Kindling Axe", new("i_kindling_axe"), "+42 attack"),
                new("Bent Bread Knife", new("i_bent_bread_knife"), "+40 attack"),
                new("Bent Bread Knife", new("i_bent_bread_knife"), "+40 attack"),
            ],
        },
        Sets = [new("i_flag", "Fireside: health +20 %"), new("i_crown", "Late Shift: accuracy +15 %")],
        AutoAttack = new("Sword strike", "i_sword", 4, Rarity.Common, "Hits the nearest enemy for 100 % of the attack value."),
        Cast0 = new("Quick Answer", "a_quick_answer", 3, Rarity.Rare, "A blow that lands may be answered at once, for as long as four seconds.", "Answers 25 % of all blows."),
        Cast1 = new("Like This", "a_like_this", 2, Rarity.Epic, "When an enemy falls, allies nearby strike harder for a while. Three times at most."),
        Ultimate = new("Follow Me", "a_follow_me", 2, Rarity.Legendary, "Leaps at the strongest enemy. Everybody else follows, faster and with more courage."),
        Attributes = new Dictionary<AttributeType, string>
        {
            [AttributeType.Hp] = "4820", [AttributeType.Atk] = "402", [AttributeType.Def] = "311", [AttributeType.Acc] = "18%",
            [AttributeType.Fort] = "12.5%", [AttributeType.CritChance] = "22%", [AttributeType.CritMult] = "165%", [AttributeType.As] = "0.63",
        },
        Title = Localization.Get("unit_maren_text"),
        History = Localization.Get("unit_maren_story"),
    };

    const string s_Long = "A story that begins at supper and is not over at breakfast";

    static readonly HeroModel s_Fennu = s_Maren with
    {
        Name = "Fennu",
        Figure = "fennu",
        Race = UnitRace.Elf,
        Role = BattleRole.Support,
        Rank = 7,
        Title = Localization.Get("unit_fennu_text"),
        History = Localization.Get("unit_fennu_story"),
    };

    /// <summary>Here a level costs nothing.</summary>
    static void LevelUp()
    {
        HeroInfoView view = Dialog<HeroInfoDialog>().UnitView;
        HeroModel hero = view.UnitInfo!;
        view.ShowLevelUp(hero with { Level = hero.Level + 1, Power = hero.Power + 310 });
    }

    protected override void Describe()
    {
        Add("skills", () =>
        {
            Dialog<HeroInfoDialog>().Show(s_Maren, HeroInfoDialog.CyclingMode.Army, [s_Maren, s_Fennu]);
            Dialog<HeroInfoDialog>().UnitView.LevelUpButton.Click.Replace(LevelUp);
        });
        Add("weapons", () =>
        {
            Dialog<HeroInfoDialog>().Show(s_Maren, HeroInfoDialog.CyclingMode.Army, [s_Maren, s_Fennu]);
            Dialog<HeroInfoDialog>().UnitView.EquipmentSlots.First(static slot => slot.SlotType == EquipmentType.Weapon).OnClick();
        });
        Add("far too much", () => Dialog<HeroInfoDialog>().Show(s_Maren with
        {
            Name = "Her Most Patient Majesty Saint Emberlynn of the Lower Town",
            Level = 9999,
            Power = 987654321012,
            LevelUp = new LevelUpModel(123456789, 98765432, 1234567890, LacksGold: true),
            Cast0 = s_Maren.Cast0! with { Name = s_Long, Description = string.Concat(Enumerable.Repeat(s_Long + " ", 9)) },
        }, HeroInfoDialog.CyclingMode.Army), isTooMuch: true);
        Add("nothing yet", () =>
        {
            Dialog<HeroInfoDialog>().Show(new HeroModel("Wil", "wil", UnitRace.Human, BattleRole.Archer) { AutoAttack = s_Maren.AutoAttack });
            Dialog<HeroInfoDialog>().UnitView.EquipmentSlots[0].OnClick();
        });
        Add("preview of a kind", () => Dialog<HeroInfoDialog>().Show(s_Fennu with { IsAvailable = false, Equipment = new Dictionary<EquipmentType, ItemLook>() }));
        Add("an ability explained", () => Dialog<HeroInfoDialog>().Show(s_Maren), press: "Cast0AbilityView");
        Add("an ability explained at length", () => Dialog<HeroInfoDialog>().Show(s_Maren with
        {
            Cast0 = s_Maren.Cast0! with { AtLevel = string.Join("<br>", Enumerable.Range(1, 14).Select(static level => $"Level {level}: answers {20 + 5 * level} % of all blows.")) },
        }), press: "Cast0AbilityView");
        Add("sets explained", () => Dialog<HeroInfoDialog>().Show(s_Maren), press: "SetsView");
        Add("attributes", () => { Dialog<HeroInfoDialog>().Show(s_Fennu); Dialog<HeroInfoDialog>().SelectTab(1); });
        Add("story", () => { Dialog<HeroInfoDialog>().Show(s_Fennu); Dialog<HeroInfoDialog>().SelectTab(2); });
    }
}
