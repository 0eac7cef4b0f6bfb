namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>No ability of the hero can learn anything from the scroll.</summary>
    public const int ScrollTeachesNothing = 10981;
    /// <summary>No ability of the hero can learn anything from another one.</summary>
    public const int HeroTeachesNothing = 10999;
}
