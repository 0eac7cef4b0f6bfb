namespace Tyrmoria.DevTools;

/// <summary>
/// Shows what is still to be translated, texts and what neighbours say, and updates the translations' files after changes of the English ones.
/// </summary>
static class TextsCommand
{
    public static int Run(string[] words)
    {
        Dictionary<string, string> english = TextFiles.English;
        List<TranslatedTalks.Talk> talks = TranslatedTalks.English;
        if (words is ["renew"])
        {
            foreach (Translations language in Translations.All) language.Renew(english);
            foreach (TranslatedTalks language in TranslatedTalks.All(talks)) language.Renew();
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
        foreach (TranslatedTalks language in TranslatedTalks.All(talks))
        {
            if (words.Length > 0 && !words.Contains(language.Language)) continue;
            TranslatedTalks.Talk[] missing = [.. language.Missing(talks)], old = [.. language.Old(talks)];
            Console.WriteLine(
                $"{language.Language}, the chat: {missing.Length} talks without a translation, {old.Length} whose English one has changed since or is gone");
            if (words.Length == 0) continue;
            foreach (TranslatedTalks.Talk talk in missing) Console.WriteLine($"  to translate ({talk.Place}): {talk.Text}");
            foreach (TranslatedTalks.Talk talk in old) Console.WriteLine($"  old ({talk.Place}): {talk.Text}");
        }
        return 0;
    }
}
