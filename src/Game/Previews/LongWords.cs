using System.Text;

namespace Tyrmoria.Game;

/// <summary>English stretched by 40 %: as long as the longest language, but still readable.</summary>
static class LongWords
{
    public const string Name = "long";
    const float More = 0.4f;

    public static string Stretch(string text)
    {
        StringBuilder longer = new();
        float owed = 0;
        for (int i = 0; i < text.Length; i++)
        {
            char letter = text[i];
            // Tags stay as they are.
            if (letter == '<' && text.IndexOf('>', i) is > 0 and var end)
            {
                longer.Append(text, i, end - i + 1);
                i = end;
                continue;
            }
            longer.Append(letter);
            if (!char.IsLetter(letter)) continue;
            owed += More;
            bool isLast = i + 1 == text.Length || !char.IsLetter(text[i + 1]);
            while (owed >= 1 && ("aeiouAEIOU".Contains(letter) || isLast))
            {
                longer.Append(char.ToLowerInvariant(letter));
                owed--;
            }
        }
        return longer.ToString();
    }
}
