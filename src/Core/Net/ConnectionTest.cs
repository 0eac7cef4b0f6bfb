namespace Tyrmoria.Core;

/// <summary>The reply of every game server to the connection test. Any other reply comes from something between the game and the server.</summary>
public static class ConnectionTest
{
    public const int StatusCode = 200;
    public const string Response = "Tyrmoria";
}
