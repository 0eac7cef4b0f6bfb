using System.Text.Json;

namespace Tyrmoria.Balance;

public sealed class PlayerData() : GameDataBase("player")
{
    /// <summary>The mission that opens the quests.</summary>
    public string QuestsRequiredMission { get; private set; } = "";

    public int[] m_RenamePrices { get; private set; } = [];

    /// <summary>Crystals for the next renaming, by the number of earlier ones.</summary>
    public int GetRenamePrice(int step) => m_RenamePrices.PriceAt(step);

    protected override void OnInit(JsonElement json)
    {
        QuestsRequiredMission = json.TextOrEmpty("quests_required_mission");
        m_RenamePrices = json.Prices("rename", "crystals");
    }
}
