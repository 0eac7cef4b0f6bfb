namespace Tyrmoria.DevTools;

/// <summary>The player reads the letters and takes their gifts.</summary>
sealed class MailMoves : Moves
{
    static MailManager Mail => MailManager.Instance;

    public override void Load() => Update();
    public override void CatchUp() => Update();
    public override IEnumerable<object> Books => [Mail];

    static void Update()
    {
        // The number of letters is requested first, because this call makes new letters arrive.
        Mail.UpdateUnreadCounter(force: true);
        Mail.TryUpdateMail(-1);
    }

    static MailInfo? Pick(Random dice, Func<MailInfo, bool> which) =>
        Mail.GetMailContent().Values.Where(which).ToArray() is { Length: > 0 } letters ? letters[dice.Next(letters.Length)] : null;

    public bool ReadLetter(Random dice)
    {
        if (Pick(dice, static letter => !letter.IsRead) is not { } letter) return false;
        letter.MarkAsRead();
        return true;
    }

    public bool KeepLetter(Random dice)
    {
        Pick(dice, static _ => true)?.ToggleSaved();
        return Mail.GetMailContent().Count > 0;
    }

    [Often(2)]
    public bool ThrowLetterAway(Random dice)
    {
        if (Pick(dice, static letter => !letter.ContainsReward()) is not { } letter) return false;
        Mail.DeleteMail(letter, sendRequest: true);
        return true;
    }

    public bool ClaimLetter(Random dice)
    {
        if (Pick(dice, static letter => letter.ContainsReward()) is not { } letter) return false;
        Session.Current.Wait(done => Mail.Claim(letter, _ => done(), done));
        return true;
    }

    [Often(2)]
    public bool ClaimAllLetters(Random dice)
    {
        if (Pick(dice, static letter => letter.ContainsReward()) is null) return false;
        Session.Current.Wait(done => Mail.ClaimAll(_ => done()));
        return true;
    }
}
