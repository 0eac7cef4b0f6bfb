namespace Tyrmoria.Core;

partial class ErrorCode
{
    public const int TowerEnergyFull = 11638;
    /// <summary>The gift is on a floor that the player has not reached in this season.</summary>
    public const int GiftOfPastSeason = 11646;
    public const int NoEnergyForGift = 11687;
    /// <summary>As <see cref="GiftOfPastSeason"/>, for a fight.</summary>
    public const int FightOfPastSeason = 11672;
    public const int NoEnergyForFight = 11669;
}
