namespace Tyrmoria.Game;

/// <summary>The lessons of a new player's first hour.</summary>
sealed class TutorialGroupStart : TutorialGroup
{
    const TutorialGroupType Start = TutorialGroupType.start_n;

    public override TutorialGroupType GetGroupType() => Start;

    protected override TutorialStage? CreateStage(int index) => index switch
    {
        0 => new FirstBattle(Start),
        1 => new BaseBuildingRepair(Start, BaseBuildingType.mage_tower),
        2 => new ReceiveHero(Start, Cast.DustyStone, Lines.TolkAwakes),
        3 => new TacticsStage(Start),
        4 => new Mission2(Start),
        5 => new Mission3(Start),
        6 => new ReceiveHero(Start, Cast.ColdStone, Lines.SarilAwakes, Lines.Stone),
        7 => new HeroLevelUp(Start),
        8 => new HeroEquip(Start),
        9 => new HeroEnhance(Start),
        10 => new IdleGrindIntro(Start),
        11 => new Mission4(Start),
        _ => null,
    };
}
