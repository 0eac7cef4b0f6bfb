using System.Globalization;
using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>Brings any open quest some steps nearer to its end.</summary>
sealed class CheatQuestPanel : Behaviour
{
    [FromLayout] DropDown m_Quest = null!;
    [FromLayout] TextField m_InputSteps = null!;

    QuestInfo[] m_Open = [];

    public void Refresh()
    {
        QuestsManager quests = QuestsManager.Instance;
        m_Open = [.. new[] { quests.DailyQuestsSystem, quests.MainQuestsSystem, quests.WeeklyQuestsSystem, quests.MonthlyQuestsSystem }
            .SelectMany(static system => system.Quests).Where(static quest => quest.IsOpened() && !quest.IsCompleted())];
        m_Quest.SetOptions(m_Open.Length == 0 ? ["No quest is open"] : m_Open.Select(static quest => Localization.Get(quest.Data.Name ?? quest.Data.Id)));
        m_Quest.Value = 0;
        m_InputSteps.Text = "1";
    }

    void OnClickCheatQuest()
    {
        if (m_Open.Length == 0) return;
        if (!int.TryParse(m_InputSteps.Text.Trim(), NumberStyles.None, CultureInfo.InvariantCulture, out int steps) || steps < 1)
        {
            Navigator.Current.Toast("Steps are a whole number from 1 on");
            return;
        }
        DevRequests.Reach(new() { ["quest"] = m_Open[m_Quest.Value].Data.Id, ["steps"] = steps },
            static () => Navigator.Current.Toast("The server doesn't understand that"));
    }
}
