namespace Tyrmoria.Engine;

/// <summary>Topmost widgets in which something has changed since the last layout step.</summary>
static class LayoutQueue
{
    /// <summary>Limits the rounds: a widget that changes itself whenever it is placed would otherwise cause an endless loop.</summary>
    const int MostRounds = 8;

    static List<Widget> s_Waiting = [];
    static List<Widget> s_Working = [];

    public static void Add(Widget top) => s_Waiting.Add(top);

    internal static void Run()
    {
        for (int round = 0; s_Waiting.Count > 0 && round < MostRounds; round++)
        {
            (s_Waiting, s_Working) = (s_Working, s_Waiting);
            foreach (Widget top in s_Working)
            {
                if (top.IsDestroyed) continue;
                try { top.LayoutFromQueue(); }
                catch (Exception exception) { Log.Error($"The layout of '{top.Name}'", exception); }
            }
            s_Working.Clear();
        }
    }
}
