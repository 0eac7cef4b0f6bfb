namespace Tyrmoria.Core;

partial class ErrorCode
{
    public const int NoMapChests = 2921;
    /// <summary>The chest has disappeared while the player looked at it.</summary>
    public const int NoSuchChest = 2922;
}
