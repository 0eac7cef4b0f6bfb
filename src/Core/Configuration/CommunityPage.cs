using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

/// <summary>A page where players of this build meet, on one of the social networks that the settings can name.</summary>
public sealed record CommunityPage(string Name, string Address)
{
    /// <summary>Each network's key in the settings, and the name that players know.</summary>
    static readonly (string Key, string Name)[] s_Networks =
        [("discord", "Discord"), ("reddit", "Reddit"), ("youtube", "YouTube"), ("facebook", "Facebook"), ("vk", "VK")];

    internal static IReadOnlyList<CommunityPage> Read(JsonNode? settings) => settings is not JsonObject named ? []
        : [.. s_Networks.Where(network => named[network.Key]?.ToString() is { Length: > 0 })
            .Select(network => new CommunityPage(network.Name, named[network.Key]!.ToString()))];
}
