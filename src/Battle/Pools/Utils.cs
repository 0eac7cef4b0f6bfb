namespace Tyrmoria.Battle;

public static class Utils
{
    /// <summary>Shuffles the list so that no element keeps its place: the result is one cycle through all elements.</summary>
    public static void ShuffleList<T>(List<T> list, IRandomService random)
    {
        for (int i = list.Count - 1; i >= 1; i--)
        {
            int j = random.Range(0, i);
            (list[i], list[j]) = (list[j], list[i]);
        }
    }
}
