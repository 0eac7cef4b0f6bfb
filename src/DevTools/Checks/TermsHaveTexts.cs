using System.Text.Json;

namespace Tyrmoria.DevTools;

/// <summary>Every term that the balance shows has an English text, and each help text has a page.</summary>
sealed class TermsHaveTexts : ICheck
{
    static readonly string[] s_Terms =
    [
        "units/name", "units/history", "units/description",
        "abilities/name", "abilities/description", "abilities/level_description",
        "equipments/name", "equipments/description", "equipments_set/name",
        "materials/name", "materials/description", "loots/name", "lootboxes/name",
        "sectors/name", "episodes/name", "episodes/description", "missions/name", "missions/description",
        "scout_missions/name", "boss_missions/name", "boss_missions/description",
        "dungeons/name", "dungeons/description", "dungeons/hint",
        "dialogues/text", "helpers/content", "mailbox/title", "mailbox/text",
        "main_quests/name", "main_quests/description", "daily_quests/name", "daily_quests/description",
        "repetitive_quests/name", "repetitive_quests/description", "cashbox/name",
        "alchemy_events/name", "alchemy_events/description", "field_of_dreams_events/name", "field_of_dreams_events/description",
        "field_of_dreams_event_quests/description",
        "config/base/mageTower/name", "config/base/mageTower/description", "config/base/smithy/name", "config/base/smithy/description",
        "config/base/market/name", "config/base/market/description", "config/base/soul_market/name", "config/base/soul_market/description",
        "config/base/castle/name", "config/base/castle/description", "config/base/pvp/name", "config/base/pvp/description",
        "config/base/scout/name", "config/base/scout/description", "config/base/mine/name", "config/base/mine/description",
        "config/base/ratings/name", "config/base/ratings/description", "config/base/portal/name", "config/base/portal/description",
        "config/base/academy/name", "config/base/academy/description",
    ];

    public IEnumerable<string> Run(JsonElement balance)
    {
        Dictionary<string, string> texts = TextFiles.English;
        foreach (string way in s_Terms)
            foreach ((string? record, JsonElement term) in BalanceTree.Walk(balance, way))
                if (term.ToString() is { Length: > 0 } name && !texts.ContainsKey(name))
                    yield return $"{way}{(record is null ? "" : $" of '{record}'")}: no text '{name}'";

        foreach (string term in EquipmentDataStorage.Instance.Records.Select(static item => item.GetItemTypeString()).Distinct())
            if (!texts.ContainsKey(term)) yield return $"equipments: no text '{term}'";
        foreach (GameHelperMechanic mechanic in GameHelpersDataStorage.Instance.m_GameHelpers.Keys)
            if (!texts.ContainsKey(GameHelpersDataStorage.GetHelperTitleTerm(mechanic)))
                yield return $"helpers: no title '{GameHelpersDataStorage.GetHelperTitleTerm(mechanic)}'";
        foreach (string term in texts.Keys
            .Where(static term => term.StartsWith("help_", StringComparison.Ordinal) && GameHelpersDataStorage.Instance.GetById(term) is null))
            yield return $"helpers: no picture for the page '{term}', so nobody reads it";
    }
}
