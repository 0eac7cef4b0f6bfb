using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>Sample data of a Thursday: three dungeons are open, and the player has been in some of them.</summary>
static class SampleDungeons
{
    public static DungeonInfo Enter(int attempts = 2, Action<JsonObject>? change = null)
    {
        SamplePlayer.Enter(change);
        JsonObject list = new()
        {
            ["dungeons"] = new JsonArray([.. DungeonsDataStorage.Instance.Records
                .Select(static (dungeon, i) => new JsonObject { ["id"] = dungeon.Id, ["max_order"] = 2 - i % 3, ["done"] = true })]),
            ["attempts"] = attempts, ["buy_attempts_price"] = 30,
        };
        ScriptedLine.Use(("DUNGEONS.LIST", _ => (JsonObject)list.DeepClone()), ("DUNGEONS.BUY.ATTEMPT", static _ => []), ("DUNGEONS.UNLOCK", static _ => []));
        DungeonsManager.Instance.Reset();
        DungeonsManager.Instance.Init(list);
        return DungeonsManager.Instance.GetDungeonByNumber(0)!;
    }
}

sealed class EndlessDungeonsListDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("usual", static () => Open(2));
        Add("no try left", static () => Open(0));
        Add("still loading", static () =>
        {
            SampleDungeons.Enter();
            DungeonsManager.Instance.Reset();
            ScriptedLine.Use(("DUNGEONS.LIST", static _ => [])).IsSilent = true;
            Dialog<EndlessDungeonsListDialog>().Show();
        });
    }

    static void Open(int attempts)
    {
        SampleDungeons.Enter(attempts);
        Dialog<EndlessDungeonsListDialog>().Show();
    }
}

sealed class EndlessDungeonDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("usual", static () => Dialog<EndlessDungeonDialog>().Show(SampleDungeons.Enter()));
        Add("no try left", static () => Dialog<EndlessDungeonDialog>().Show(SampleDungeons.Enter(attempts: 0)));
        Add("another", static () =>
        {
            SampleDungeons.Enter();
            Dialog<EndlessDungeonDialog>().Show(DungeonsManager.Instance.GetDungeonByNumber(4));
        });
    }
}

sealed class DungeonsSpendCrystalsDialogPreview : Preview
{
    protected override void Describe()
    {
        Add("one more try", static () => { SampleDungeons.Enter(attempts: 0); Dialog<DungeonsSpendCrystalsDialog>().ShowBuyAttempt(); });
        Add("a closed dungeon", static () => ShowClosed(attempts: 2));
        Add("a closed dungeon and no try", static () => ShowClosed(attempts: 0));
    }

    static void ShowClosed(int attempts)
    {
        SampleDungeons.Enter(attempts: attempts);
        Dialog<DungeonsSpendCrystalsDialog>().ShowUnlockDungeon(DungeonsManager.Instance.GetDungeonByNumber(1)!);
    }
}

sealed class RecoverMissionDialogPreview : Preview
{
    protected override void Describe() => Add("usual", static () =>
    {
        DungeonInfo dungeon = SampleDungeons.Enter();
        Dialog<RecoverMissionDialog>().ShowInterruptedDungeon(new("token", dungeon.Data!.Levels[1], new JsonObject { ["stage"] = 4 }), static _ => { });
    });
}
