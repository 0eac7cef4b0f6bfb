using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

sealed class QuestsDialogPreview : Preview
{
    const string Today = "2026-05-14T09:00:00Z", Yesterday = "2026-05-13T19:00:00Z";

    /// <param name="collected">when the last gift of the calendar was collected</param>
    /// <param name="hasGrown">whether some daily quests have opened only today</param>
    /// <param name="steps">the finished steps of each quest in turn; -1 for a claimed quest</param>
    internal static void Show(QuestsDialog.TabType tab, string collected = Yesterday, int stage = 8, int cycle = 0, bool hasGrown = false,
        params ReadOnlySpan<int> steps)
    {
        SamplePlayer.Enter();
        ScriptedLine.Use(("QUESTS.DAILY.REWARD", static _ => []), ("QUESTS.MAIN.REWARD", static _ => []), ("QUESTS.REPETITIVE.REWARD", static _ => []),
            ("QUESTS.LOGIN.REWARD", _ => new JsonObject { ["cycle"] = cycle, ["stage"] = stage + 1, ["next_reward"] = Today }));
        QuestsManager.Instance.Reset();
        QuestsManager.Instance.Init(new()
        {
            ["daily"] = States(DailyQuestsDataStorage.Instance.Records, steps, hasGrown), ["main"] = States(MainQuestsDataStorage.Instance.Records, steps),
            ["repetitive"] = States(RepetitiveQuestsDataStorage.Instance.Records, steps),
            ["login"] = new JsonObject { ["cycle"] = cycle, ["stage"] = stage, ["next_reward"] = collected },
        });
        Dialog<QuestsDialog>().Show(tab);
    }

    static JsonArray States(IEnumerable<QuestData> quests, ReadOnlySpan<int> steps, bool hasGrown = false)
    {
        JsonArray states = [];
        foreach (QuestData quest in quests)
        {
            int done = steps.Length == 0 ? 0 : steps[states.Count % steps.Length];
            // Daily quests have one variant a day.
            JsonArray open = done < 0 ? [] : [.. quest.Variants.Take(quest is DailyQuestData ? 1 : quest.Variants.Count)
                .Select(variant => (JsonNode?)new JsonObject { ["id"] = variant.Id, ["step"] = done })];
            states.Add((JsonNode)new JsonObject { ["id"] = quest.Id, ["variants"] = open, ["is_new_today"] = hasGrown && quest.MissionId is not null });
        }
        return states;
    }

    protected override void Describe()
    {
        Add("daily", static () => Show(QuestsDialog.TabType.Daily, steps: [2, 2, 0]));
        Add("some opened today", static () => Show(QuestsDialog.TabType.Daily, hasGrown: true, steps: [0, -1, -1, -1, 0, 0, 0, 0, 0]));
        Add("main", static () => Show(QuestsDialog.TabType.Main, steps: [0, 1, -1]));
        Add("weekly", static () => Show(QuestsDialog.TabType.Weekly, steps: [3, 10]));
        Add("calendar", static () => Show(QuestsDialog.TabType.Login));
        Add("calendar tomorrow", static () => Show(QuestsDialog.TabType.Login, collected: Today, stage: 20));
        Add("calendar of the second month", static () => Show(QuestsDialog.TabType.Login, stage: 14, cycle: 1));
        Add("a reward explained", static () => Show(QuestsDialog.TabType.Daily, steps: [2, 2, 0]), press: "RewardItems");
        Add("a reward claimed", static () => Show(QuestsDialog.TabType.Daily, steps: [99, 0, 0, 0, 0, 0, 0, 0, 0]), press: "ButtonGoDone");
        Add("several claimed at once", static () =>
        {
            Show(QuestsDialog.TabType.Daily, steps: [99, 99, 0]);
            Dialog<QuestsDialog>().ClaimAll(QuestsManager.Instance.DailyQuestsSystem);
        }, seconds: 3);
        Add("a day collected", static () => Show(QuestsDialog.TabType.Login), press: "BtnCollect");
        Add("all claimed", static () => Show(QuestsDialog.TabType.Monthly, steps: [-1]));
    }
}
