/*
 * Compares the results of FormulaHelper and AttributesLogic with numbers worked out by hand. It
 * covers level costs, hero attributes, squad power, enhancing items and what waiting brings. The
 * formulas are given their configuration as arguments, so each test that needs one loads the small
 * balance and passes parts of it on. Expected values repeat the factors from that balance, and
 * changing it means reckoning them again.
 */
namespace Tyrmoria.Balance.Tests;

public class FormulaTests
{
    /// <summary>
    /// Answers for a single attribute and gives 0 for the others, so that each worn item enters
    /// just one sum.
    /// </summary>
    sealed class Item(AttributeType type, float value) : IWornItem
    {
        public float GetAttributeValue(AttributeType asked) => asked == type ? value : 0;
    }

    static GlobalData Global => GameData.Instance.Global;
    static UnitData Knight => UnitsDataStorage.Instance.GetById("knight")!;

    /// <summary>
    /// Dust is a twentieth of the gold, rounded down: 370 gold needs 18. At level 2000 the gold
    /// stops at int.MaxValue, and the dust ends in 184 instead of 182 because a float cannot hold
    /// the exact value.
    /// </summary>
    [Theory]
    [InlineData(1, 0, 310, 15), InlineData(1, 1, 370, 18), InlineData(10, 2, 535, 26), InlineData(2000, 0, int.MaxValue, 107374184)]
    public void A_level_costs_gold_and_dust(int level, int rank, int gold, int dust)
    {
        Assert.Equal(gold, FormulaHelper.CalculateGoldForUnitLevelUp(level, rank));
        Assert.Equal(dust, FormulaHelper.CalculateUnitLevelingDustAmount(gold));
    }

    [Fact]
    public void Ranks_above_the_gold_stars_count_through_the_colours()
    {
        SmallBalance.Load();
        float gold = AttributesLogic.CalculateMainScalingFactor(Knight, 0, GlobalData.MaxHeroGoldStars, Global);
        Assert.Equal(1.2 * Math.Pow(1.5, 5), gold, 0.001);
        float above = AttributesLogic.CalculateMainScalingFactor(Knight, 0, GlobalData.MaxHeroGoldStars + 2, Global);
        // Each of the two ranks above the gold stars multiplies by 1.2, where the five below
        // multiplied by 1.5: 9.1125 becomes about 13.12.
        Assert.Equal(gold * 1.2f * 1.2f, above, 0.001f);
        // The secondary factor changes its step too: five ranks at 1.05, then the sixth at 1.02.
        Assert.Equal(Math.Pow(1.05, 5) * 1.02, AttributesLogic.CalculateHeroSecondaryScalingFactor(6, Global), 5);
    }

    [Fact]
    public void Items_add_and_sets_multiply()
    {
        SmallBalance.Load();
        Item[] worn = [new(AttributeType.Hp, 100), new(AttributeType.Hp, 50), new(AttributeType.Fort, 0.2f)];
        List<EquipmentSetData> sets = [EquipmentSetsDataStorage.Instance.GetById("order")!];
        Assert.Equal(1200, AttributesLogic.CalculateHeroHp(Knight, 0, 0, null, null, Global), 2);
        // The items are added to the hero's own 1200 before the set multiplies, which gives 1485.
        // Raising only the hero's part would give 1470.
        Assert.Equal(1.1f * (150 + 1200), AttributesLogic.CalculateHeroHp(Knight, 0, 0, worn, sets, Global), 2);
        // The set raises only Hp, so the 0.3 is the item's 0.2 and the hero's own 0.1.
        Assert.Equal(0.3f, AttributesLogic.CalculateHeroFort(Knight, 0, worn, sets, Global), 5);
        Assert.Equal(1.2f * 150, AttributesLogic.CalculateHeroAttackDamage(Knight, 0, 0, 2, null, null, Global), 2);
    }

    [Fact]
    public void Power_grows_with_health_damage_and_abilities()
    {
        SmallBalance.Load();
        // A wolf of level 1 and rank 1, reckoned by hand: scale 1.5 x 1.1 x 1.3 of what the record says.
        float scale = 1.5f * 1.1f * 1.3f;
        float ehp = (1 + 0.1f * 1.1f) * 300 * scale;
        float dps = (1 + 0.1f * 1.1f) * 50 * scale * (1 + 0.1f * 1.1f * 0.5f * 1.1f);
        SquadData wolf = SquadsDataStorage.Instance.GetById("wolf_1")!;
        // Power is half the root of health times damage: about 714.3 and 126.2 give roughly
        // 150.15. Doubling only one of them therefore raises power by less than half.
        Assert.Equal(0.5f * MathF.Sqrt(ehp * dps), wolf.GetSquadPower(), 2);
        Assert.Equal(wolf.GetSquadPower() * 1.1f, wolf.GetSquadPowerWithBonusLevel(1), 2);
        Assert.Equal(0.2f, AttributesLogic.AbilityPowerTerm(AbilitiesDataStorage.Instance.GetById("bash")!, 9), 5);
        Assert.Null(wolf.GetAbilities(1, Global));

        IAbilityInfo bash = SquadsDataStorage.Instance.GetById("boss_1")!.GetAbilities(3, Global)!.Single();
        Assert.Equal(("bash", 5, -1), (bash.DataId(), bash.Level(), bash.CooldownPreset()));
    }

    [Fact]
    public void Items_need_more_and_more_to_rise()
    {
        SmallBalance.Load();
        EquipmentData sword = EquipmentDataStorage.Instance.GetById("sword")!;
        // Each level asks a tenth more, rounded up, so 60.5 becomes 61. Level 1 needs 56 and not
        // 55, since 1.1 as a float lies slightly above 1.1.
        Assert.Equal([50, 56, 61], new[] { 0, 1, 2 }.Select(level => FormulaHelper.CalculateEnhanceExp(sword, level, Global)));
        // Two steps are left from 18 to the maximum of 20, and the 7 points already gathered are
        // taken off: 577.
        Assert.Equal(278 + 306 - 7, FormulaHelper.CalculateEnhanceExpToMaxLevel(sword, 18, 7, Global));
        Assert.Equal(0, FormulaHelper.CalculateEnhanceExpToMaxLevel(sword, 20, 0, Global));
        // (4 + 50 + 55) / 2 + 5, rounded up
        Assert.Equal(60, FormulaHelper.CalculateEnhanceFeedExp(sword, 2, 4, Global));

        EquipmentAttributeData blade = EquipmentAttributesDataStorage.Instance.GetById("blade")!;
        EquipmentRerollData option = EquipmentRerollConfig.Instance.m_EquipmentRerollDatas[0];
        (float least, float most) = FormulaHelper.CalculateRerollRange(blade, AttributeType.Atk, option, 2, isMaxLevel: false);
        // The range of 5 to 9 grows by 1.1 for each of the two levels, hence 1.21.
        Assert.Equal(5 * 1.21, least, 0.001);
        Assert.Equal(9 * 1.21, most, 0.001);
        // At the maximum level the last step counts 1.2 instead of 1.1, so two levels give 1.32.
        Assert.Equal(1.2 * 1.1, FormulaHelper.CalculateAttributeGrowth(blade, 2, isMaxLevel: true), 0.001);
    }

    [Fact]
    public void Waiting_brings_whole_portions_up_to_a_limit()
    {
        SmallBalance.Load();
        static TimeSpan Minutes(double minutes) => TimeSpan.FromMinutes(minutes);
        GameData game = GameData.Instance;
        // Every ten minutes that have begun cost 3: a tenth of a minute costs as much as ten, and
        // 10.1 minutes cost 6. Nothing left to wait costs nothing.
        Assert.Equal([0, 3, 3, 6], new[] { 0, 0.1, 10, 10.1 }.Select(left => FormulaHelper.CalculateInstantOpenPrice(Minutes(left), Global)));
        MineLevelData mine = game.Mine.GetMineLevelData(1)!;
        // One unit comes with each full minute, so 3.9 minutes give 3, and the store stops at 10.
        // A start that lies in the future gives 0 and no negative amount.
        Assert.Equal([0, 0, 3, 10], new[] { -5, 0.9, 3.9, 500 }.Select(since => FormulaHelper.CalculateMineOutput(mine, Minutes(since))));
        Assert.Equal([0, 2, 7], new[] { 59, 179.0, 5000 }.Select(since => FormulaHelper.CalculateTowerEnergy(3, Minutes(since), game.Tower)));
        Assert.Equal([0, 2], new[] { 5, 4 }.Select(tickets => FormulaHelper.CalculateArenaTickets(tickets, Minutes(2.5), game.PvPData)));
        // Level 120 is the highest, and int.MaxValue keeps anyone from rising beyond it.
        Assert.Equal((300, int.MaxValue), (FormulaHelper.CalculateAccountExp(3, Global), FormulaHelper.CalculateAccountExp(120, Global)));
        // One entry is returned for each level gained, with the experience left over: 350 less 100
        // leaves 250 at level 2, less 200 leaves 50 at level 3, where 300 would be needed.
        Assert.Equal([(2, 250), (3, 50)], FormulaHelper.CalculateAccountLevels(1, 350, Global));
    }

    [Fact]
    public void Whoever_collects_keeps_the_time_that_has_run_unless_there_was_no_room()
    {
        SmallBalance.Load();
        DateTime since = new(2026, 5, 14, 12, 0, 0, DateTimeKind.Utc);
        DateTime At(double minutes) => since.AddMinutes(minutes);
        MineLevelData mine = GameData.Instance.Mine.GetMineLevelData(1)!;
        // Collecting 3 units moves the start by three minutes, so the remaining 0.9 still counts.
        // A full mine starts again from now, because the time beyond its limit brought nothing.
        Assert.Equal((At(3), At(500)), (FormulaHelper.CalculateMineStart(mine, 3, since, At(3.9)), FormulaHelper.CalculateMineStart(mine, 10, since, At(500))));
        PvPData arena = GameData.Instance.PvPData;
        // From 2 tickets, two whole minutes make 4 and the half minute is kept. From 4, the limit
        // of 5 is reached, so the clock jumps to the present.
        Assert.Equal([(4, At(2)), (5, At(2.5))], ((int[])[2, 4]).Select(tickets => FormulaHelper.CountArenaTickets(tickets, since, At(2.5), arena)));
    }
}
