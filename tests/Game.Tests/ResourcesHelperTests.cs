using Tyrmoria.Core;

namespace Tyrmoria.Game.Tests;

public sealed class ResourcesHelperTests
{
    [Fact]
    public void Every_word_of_the_game_has_its_picture()
    {
        BattleStart.LoadBalance();
        List<string> missing = [];
        void Need(object word, string? picture)
        {
            if (picture is null) missing.Add(word.ToString()!);
        }
        foreach (UnitRace race in Enum.GetValues<UnitRace>().Where(static race => race is not (UnitRace.Unknown or UnitRace.Count)))
        {
            Need(race, ResourcesHelper.GetRaceIcon(race, light: true));
            Need(race, ResourcesHelper.GetRaceIcon(race, light: false));
            Need($"bonus of {race}", ResourcesHelper.GetRaceBonusIcon(race));
        }
        foreach (BattleRole role in Enum.GetValues<BattleRole>().Where(static role => role is not (BattleRole.Unknown or BattleRole.Count)))
        {
            Need(role, ResourcesHelper.GetRoleIcon(role, light: true));
            Need(role, ResourcesHelper.GetRoleIcon(role, light: false));
        }
        foreach (BaseBuildingType building in Enum.GetValues<BaseBuildingType>().Where(static building => building != BaseBuildingType.unknown))
        {
            Need(building, ResourcesHelper.GetBuildingSprite(building, repaired: true));
            Need($"broken {building}", ResourcesHelper.GetBuildingSprite(building, repaired: false));
        }
        foreach (Balance.UnitData unit in Balance.UnitsDataStorage.Instance.Records.Where(static unit => unit.IsHeroByDefault()))
            Need(unit.Id, ResourcesHelper.GetUnitAutoAttackIcon(unit));
        foreach (Balance.GuildIconData emblem in Balance.GuildIconsDataStorage.Instance.Records) Need(emblem.Id, ResourcesHelper.GetGuildAvatar(emblem.Id));
        // Nobody takes a trophy for an epic item.
        Assert.Equal((int)ItemQuality.Count,
            Enum.GetValues<ItemQuality>().Except([ItemQuality.None, ItemQuality.Count]).Select(ResourcesHelper.GetItemBorder).Distinct().Count());
        Assert.Equal([], missing);
    }

    [Fact]
    public void What_does_not_exist_has_no_picture()
    {
        Assert.Null(ResourcesHelper.GetSprite(""));
        Assert.Null(ResourcesHelper.GetSprite("Art/icon/nothing"));
        Assert.Null(ResourcesHelper.GetRaceIcon(UnitRace.Unknown, light: true));
        Assert.Null(ResourcesHelper.GetGuildAvatar("nobody"));
        Assert.Null(ResourcesHelper.GetTemplate(null));
        Assert.Throws<ArgumentOutOfRangeException>("quality", static () => ResourcesHelper.GetItemBorder(ItemQuality.Count));
    }

    [Fact]
    public void An_opened_mine_looks_whole_whatever_its_repair()
    {
        string? opened = ResourcesHelper.GetBuildingSprite(BaseBuildingType.mine, repaired: true, isMineOpened: true);
        Assert.Equal(opened, ResourcesHelper.GetBuildingSprite(BaseBuildingType.mine, repaired: false, isMineOpened: true));
        string?[] pictures =
        [
            opened, ResourcesHelper.GetBuildingSprite(BaseBuildingType.mine, repaired: true),
            ResourcesHelper.GetBuildingSprite(BaseBuildingType.mine, repaired: false)
        ];
        Assert.Distinct(pictures);
    }
}
