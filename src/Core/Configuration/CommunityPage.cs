using System.Text.Json.Nodes;

namespace Tyrmoria.Core;

/// <summary>Where players of this build meet, on one of the networks that it may name.</summary>
public sealed record CommunityPage(string Name, string Address)
{
    /// <summary>As settings call them, and as players do.</summary>
    static readonly (string Key, string Name)[] s_Networks =
        [("discord", "Discord"), ("reddit", "Reddit"), ("youtube", "YouTube"), ("facebook", "Facebook"), ("vk", "VK")];

    internal static IReadOnlyList<CommunityPage> Read(JsonNode? settings) => settings is not JsonObject named ? []
        : [.. s_Networks.Where(network => named[network.Key]?.ToString() is { Length: > 0 })
            .Select(network => new CommunityPage(network.Name, named[network.Key]!.ToString()))];
}
