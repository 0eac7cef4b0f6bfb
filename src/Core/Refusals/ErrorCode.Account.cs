namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>The client has sent the hash of another balance than the server's, and must download the balance again.</summary>
    public const int OtherBalance = 1005;
    public const int UnknownIdentity = 10095;
    /// <summary>The identity belongs to another account than the present one.</summary>
    public const int OtherProfile = 2013;
    public const int WrongName = 2561;
}
