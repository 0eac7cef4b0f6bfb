namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>The server plays by another balance than the one whose hash it got. The client fetches it anew.</summary>
    public const int OtherBalance = 1005;
    public const int UnknownIdentity = 10095;
    /// <summary>The identity opens another account than the present one.</summary>
    public const int OtherProfile = 2013;
    public const int WrongName = 2561;
}
