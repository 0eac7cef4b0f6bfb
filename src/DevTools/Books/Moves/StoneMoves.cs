namespace Tyrmoria.DevTools;

/// <summary>The mage tower: stones break into heroes.</summary>
sealed class StoneMoves : Moves
{
    public bool BreakStones(Random dice)
    {
        SoulStoneData stone = SoulStonesDataStorage.Instance.GetData()[dice.Next(SoulStonesDataStorage.Instance.Records.Count)];
        return SoulStones.TryBreak(stone, dice.Next(4) == 0 ? Constants.SoulStoneMultipleSummonAmount : 1);
    }
}
