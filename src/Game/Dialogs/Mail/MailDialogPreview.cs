using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

sealed class MailDialogPreview : Preview
{
    static JsonObject Letter(int seq, string reference, bool isRead = false, JsonObject? meta = null,
        int gold = 0, int crystals = 0, string? chest = null, params string[] things)
    {
        JsonObject letter = new()
        {
            ["id"] = $"{seq}", ["type"] = "System", ["reference_id"] = reference, ["seq"] = seq,
            ["created_at"] = $"2026-05-{4 + seq:00}T16:{10 + seq}:00Z", ["readed"] = isRead, ["saved"] = seq == 3,
            ["gold"] = gold, ["crystals"] = crystals, ["meta"] = meta,
            ["materials"] = new JsonArray([.. things.Where(MaterialsDataStorage.Instance.HasData)
                .Select(static id => (JsonNode)new JsonObject { ["material_id"] = id, ["amount"] = 5 })]),
            ["equipments"] = new JsonArray([.. things.Where(EquipmentDataStorage.Instance.HasData).Select(static id => (JsonNode)id)]),
        };
        if (chest is not null) letter["lootbox_id"] = chest;
        return letter;
    }

    static JsonArray Letters() =>
    [
        Letter(9, "mail_pvp_season_reward", meta: new() { ["name"] = "league_copper_1" }, crystals: 20, things: [MaterialsDataStorage.Instance.m_Ores[0].Id]),
        Letter(8, "letter_supper"),
        Letter(7, "mail_welcome_bonus", gold: 1000, crystals: 20, things: [MaterialsDataStorage.Instance.m_Ores[0].Id]),
        Letter(6, "mail_guild_chest", meta: new() { ["guild_chest"] = GuildChestsDataStorage.Instance.Records.First().Id },
            chest: GuildChestsDataStorage.Instance.Records.First().LootboxId),
        Letter(5, "mail_guild_entry_request", meta: new()
        {
            ["guild_name"] = "Spare <b>Chairs", ["player_name"] = "Odd_Socks",
            ["avatar_id"] = "avatar_owl", ["level"] = 31, ["rank"] = 1190, ["heroes_owned"] = 14
        }),
        Letter(4, "letter_welcome", isRead: true, gold: 1000, crystals: 20),
        Letter(3, "letter_dear_hilda", isRead: true),
        Letter(2, "letter_on_the_road", isRead: true),
        Letter(1, "mail_scout_reward", isRead: true, gold: 3500, chest: "iron_chest",
            meta: new() { ["mission_id"] = ScoutMissionsDataStorage.Instance.Records.First().Id, ["player_name"] = "Odd_Socks" }),
        Letter(0, "mail_practice_counted", isRead: true, meta: new() { ["player_name"] = "Odd_Socks", ["fights"] = 3, ["held"] = 2 }),
    ];

    static void Show(int? open = null, bool isEmpty = false)
    {
        SamplePlayer.Enter();
        JsonArray letters = isEmpty ? [] : Letters();
        ScriptedLine.Use(("MAIL.LIST", _ => new JsonObject { ["mail"] = letters.DeepClone() }),
            ("MAIL.READ", static _ => []), ("MAIL.DELETE", static _ => []), ("MAIL.SAVE", static _ => []),
            ("MAIL.UNSAVE", static _ => []), ("MAIL.COUNT", static _ => new JsonObject { ["unread"] = 0, ["total"] = 0 }),
            ("GUILDS.ENTRY.ACCEPT", static _ => []), ("GUILDS.ENTRY.DECLINE", static _ => new JsonObject { ["code"] = ErrorCode.MayNotDecline }),
            ("MAIL.REWARD", static _ => new JsonObject { ["equipment"] = new JsonArray() }),
            ("MAIL.REWARD.ALL", static _ => new JsonObject
            {
                ["reward"] = new JsonObject { ["gold"] = 1000, ["crystals"] = 50, ["materials"] = new JsonArray(), ["equipment"] = new JsonArray() }
            }));
        MailManager.Instance.Reset();
        Dialog<MailDialog>().Show();
        if (open is not { } index) return;
        MailManager.OnMailUpdated += Open;

        void Open()
        {
            MailManager.OnMailUpdated -= Open;
            Dialog<MailOpenDialog>().Show([.. MailManager.Instance.GetMailContent().Values], index);
        }
    }

    protected override void Describe()
    {
        Add("letters", static () => Show());
        Add("some chosen", static () => Show(), press: "SelectToggle");
        Add("none", static () => Show(isEmpty: true));
        Add("things", static () => Show(2));
        Add("words", static () => Show(1));
        Add("words and things", static () => Show(5));
        Add("a chest", static () => Show(3));
        Add("somebody knocks", static () => Show(4));
        Add("a friend's victory", static () => Show(8));
        Add("a friend has practised", static () => Show(9));
    }
}
