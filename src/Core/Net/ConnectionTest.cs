namespace Tyrmoria.Core;

/// <summary>What every game server answers to the test of the line. Anything else came from somebody on the way.</summary>
public static class ConnectionTest
{
    public const int StatusCode = 200;
    public const string Response = "Tyrmoria";
}
