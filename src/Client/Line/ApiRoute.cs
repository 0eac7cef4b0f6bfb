/*
 * Holds the paths of server calls and picks out two groups of them. Both tests compare the whole
 * string, case included, so they expect the bare path: "/action" counts as signed, while
 * "/action?x=1" or a full address doesn't. The paths are constants because the patterns in these
 * tests accept nothing else.
 */
namespace Tyrmoria.Client;

public static class ApiRoute
{
    public const string Action = "/action";
    public const string Tutorial = "/tutorial";
    public const string Time = "/status/time";
    public const string Profile = "/profile";
    public const string Timeout = "/timeouts";
    public const string Error = "/error";
    public const string AuthGuest = "/auth/guest";
    public const string AuthGC = "/auth/gc";
    public const string AuthFacebook = "/auth/fb";
    public const string AuthApple = "/auth/apple";
    public const string AuthGoogle = "/auth/googl";
    public const string AuthVessor = "/auth/vessor";
    public const string Export = "/export";
    public const string CentralWhereAmI = "/central/whereAmI";
    public const string CentralImHere = "/central/imHere";
    public const string AllGreekToMe = "/allGreekToMe";
    public const string PushInteresting = "/utils/pushInteresting";
    public const string DownloadTranslations = "/utils/opTranslations";
    public const string FriendsPlayers = "/friends/players";
    /// <summary>Only for games on the machine on which the server runs.</summary>
    public const string Friends = "/friends";
    public const string FriendsInvite = "/friends/invite";
    public const string FriendsShutOut = "/friends/shutOut";

    /// <summary>
    /// True for exactly these two paths; a shared beginning isn't enough, so "/central" alone gives
    /// false.
    /// </summary>
    public static bool IsCentralRoute(string route) => route is CentralWhereAmI or CentralImHere;

    /// <summary>Calls that change something carry a number and a signature.</summary>
    public static bool IsSignedRoute(string route) => route is Action or Tutorial;
}
