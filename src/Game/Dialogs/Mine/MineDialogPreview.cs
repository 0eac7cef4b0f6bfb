using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

sealed class MineDialogPreview : Preview
{
    /// <summary>Shows the mine as it stands on the sample player's evening.</summary>
    static void Enter(int level, string since)
    {
        SamplePlayer.Enter(profile => profile["mine"] = new JsonObject { ["level"] = level, ["produce_ts"] = since });
        ScriptedLine.Use(("MINE.REWARD", static _ => []), ("MINE.UPGRADE", static _ => []));
    }

    static void Show(int level, string since)
    {
        Enter(level, since);
        Dialog<MineDialog>().Show();
    }

    protected override void Describe()
    {
        Add("digging", static () => Show(3, "2026-05-14T09:50:00Z"));
        Add("full, highest level", static () => Show(5, "2026-05-10T08:00:00Z"));
        Add("empty", static () => Show(1, "2026-05-14T18:00:00Z"));
        Add("one level more", static () => Show(1, "2026-05-14T18:00:00Z"), press: "UpgradeButton");
        Add("closed", static () => { Enter(0, "2026-05-14T18:00:00Z"); Dialog<OpenMineDialog>().Show(); });
    }
}
