namespace Tyrmoria.DevTools;

/// <summary>What is still to be translated, and files that keep step with the English texts.</summary>
static class TextsCommand
{
    public static int Run(string[] words)
    {
        Dictionary<string, string> english = TextFiles.English;
        if (words is ["renew"])
        {
            foreach (Translations language in Translations.All) language.Renew(english);
            words = [];
        }
        foreach (Translations language in Translations.All)
        {
            if (words.Length > 0 && !words.Contains(language.Language)) continue;
            string[] empty = [.. language.Missing(english)], old = [.. language.Old(english)];
            Console.WriteLine($"{language.Language}: {empty.Length} without a translation, {old.Length} whose English text has changed since");
            if (words.Length == 0) continue;
            foreach (string term in empty.Concat(old)) Console.WriteLine($"  {term}: {english.GetValueOrDefault(term)}");
        }
        return 0;
    }
}
