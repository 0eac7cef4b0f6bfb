using System.Text;
using System.Text.Json.Nodes;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>Brings each item of the player to its highest level through the server, level by level, and writes all refusals to a file.</summary>
sealed class TestEnhanceItems(IEnumerable<EquipmentPlayerItem> items)
{
    readonly Queue<EquipmentPlayerItem> m_Items = new(items.Where(static item => !item.IsMaxLevel()));
    readonly MaterialData m_Dust = MaterialsDataStorage.Instance.GetDustData(ItemQuality.Common)!;
    readonly StringBuilder m_Log = new();
    int m_ErrorCounter;
    Action? m_Done;

    public static string LogFile => DataFolder.File("enhanceLog.txt");

    static GlobalData Rules => GameData.Instance.Global;
    int ExpPerDust => Rules.GetEnhanceMaterialExpBonus(m_Dust.Id);

    /// <summary>First asks the server for the gold and dust that all of it will cost.</summary>
    public void Run(Action done, Action refused)
    {
        m_Done = done;
        File.Delete(LogFile);
        int dust = m_Items.Sum(item => DustFor(item.GetTotalExpRequiredForMaxLevel()) + Rules.MaxEnhanceLevel);
        int gold = FormulaHelper.CalculateEnhancePrice((long)dust * ExpPerDust, Rules);
        DevRequests.Give($"gold x{gold}, {m_Dust.Id} x{dust}", refused, Enhance);
    }

    int DustFor(int exp) => (exp + ExpPerDust - 1) / ExpPerDust;

    void Enhance()
    {
        while (m_Items.TryPeek(out EquipmentPlayerItem? finished) && finished.IsMaxLevel()) m_Items.Dequeue();
        if (!m_Items.TryPeek(out EquipmentPlayerItem? item))
        {
            if (m_ErrorCounter > 0)
            {
                File.WriteAllText(LogFile, m_Log.ToString());
                Log.Warning($"{m_ErrorCounter} items can't be enhanced: {LogFile}");
            }
            m_Done?.Invoke();
            return;
        }
        int amount = Math.Max(1, DustFor(item.GetTotalExpRequiredForLevelCalculated(item.Level) - item.CurrentExp));
        GameRequest.SmithyEnhance(item.m_Id!, [], [(m_Dust.Id, amount)], reply =>
        {
            item.UpdateEquipmentLevelState(reply);
            Enhance();
        }, error =>
        {
            // The game itself deals with a broken line.
            if (error.m_ServerErrorCode == 0) return false;
            m_Log.AppendLine($"Error in equipment: {item.m_Data?.Id}, item level {item.Level}, code {error.m_ServerErrorCode}");
            m_ErrorCounter++;
            m_Items.Dequeue();
            Enhance();
            return true;
        });
    }
}
