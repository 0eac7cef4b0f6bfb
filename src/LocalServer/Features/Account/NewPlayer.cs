using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>What each new player begins with; each part takes its own from here.</summary>
static class NewPlayer
{
    static readonly Lazy<NewPlayerData> s_Start = new(NewPlayerData.Read);

    public static NewPlayerData Start => s_Start.Value;
}
