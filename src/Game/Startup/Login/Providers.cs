namespace Tyrmoria.Game;

/// <summary>The sign-in platforms that this build has, and the names under which servers list them.</summary>
static class Providers
{
    static readonly (AuthMode Mode, string[] Keys)[] s_All =
    [
        (AuthMode.GameCenter, ["gc", "gcn"]),
        (AuthMode.GooglePlayGames, ["gpg"]),
        (AuthMode.Apple, ["apple"]),
        (AuthMode.Google, ["googl"]),
        (AuthMode.Facebook, ["fb"]),
        (AuthMode.Vessor, ["vessor"]),
    ];

    public static IReadOnlyList<AuthMode> Available => [.. s_All.Select(static provider => provider.Mode).Where(Authenticator.Instance.Platforms.IsAvailable)];

    /// <summary>
    /// True if there is a provider other than the keys of this server. Then a player without a linked account is asked at each start whether to link one.
    /// </summary>
    public static bool IsAnyPlatform => Available.Any(static mode => mode != AuthMode.Vessor);

    public static bool IsLinked(AuthMode mode) => Array.Find(s_All, provider => provider.Mode == mode).Keys?.Any(LocalGameState.HasConnectedProvider) == true;

    public static bool IsAnyLinked => s_All.Any(static provider => IsLinked(provider.Mode));
}
