using System.Text.Json;
using System.Text.RegularExpressions;

namespace Tyrmoria.DevTools;

/// <summary>Every icon that a record names exists, as a drawn part or as the figure of a unit.</summary>
sealed partial class PicturesExist : ICheck
{
    static readonly string[] s_Ways =
    [
        "units/icon", "units/portrait", "abilities/icon", "equipments/icon", "equipments_set/icon", "materials/icon", "lootboxes/icon",
        "cashbox/icon", "dungeons/icon",
        "dynamic_objects/icon", "main_quests/icon", "daily_quests/icon", "repetitive_quests/icon", "alchemy_events/art", "field_of_dreams_events/art",
        "guild_countries/flag", "guild_avatars/path", "avatars/icon", "helpers/image"
    ];

    public IEnumerable<string> Run(JsonElement balance)
    {
        HashSet<string> drawn =
        [
            .. ContentFolder.Files("art/parts", "*.part")
                .SelectMany(static file => Drawn().Matches(ContentFolder.ReadText(file)!)).Select(static line => line.Groups[1].Value),
            .. ContentFolder.Files("art/recipes", "*.json").Select(static file => Path.GetFileNameWithoutExtension(file)!)
        ];
        foreach (string way in s_Ways)
            foreach ((string? record, JsonElement icon) in BalanceTree.Walk(balance, way))
                if (icon.GetString() is { Length: > 0 } name && !drawn.Contains(name)) yield return $"{way} of '{record}': nobody has drawn '{name}'";
    }

    [GeneratedRegex(@"^(?:part|copy|sign) (\w+)", RegexOptions.Multiline)] private static partial Regex Drawn();
}
