namespace Tyrmoria.DevTools;

/// <summary>Guilds are joined, asked, founded, changed and left.</summary>
sealed class GuildMoves : Moves
{
    static GuildManager Guilds => GuildManager.Instance;
    static PlayerProfile Player => PlayerProfile.Instance;
    static bool IsLooking => !Player.IsInGuild() && Player.IsGuildAvailable();

    public override void CatchUp() => Guilds.HearAnswers(static _ => { });

    /// <summary>A guild that was asked may have taken the player in.</summary>
    static void HearAnswers() => Session.Current.Wait(static done => Guilds.HearAnswers(_ => done()));

    static GuildInfo? Find(Random dice, GuildPrivacyType privacy)
    {
        HearAnswers();
        GuildInfo[] open = [];
        Session.Current.Wait(done => GameRequest.GuildGetRecommendations(0, reply =>
        {
            open = [.. GuildManager.ReadGuilds(reply).Where(guild => !guild.IsFull && guild.Privacy == privacy && guild.RequiredLevel <= Player.Level)];
            done();
        }));
        return open.Length == 0 || Player.IsInGuild() ? null : open[dice.Next(open.Length)];
    }

    [Often(3)]
    public bool JoinGuild(Random dice)
    {
        if (!IsLooking || Find(dice, GuildPrivacyType.Open) is not { } guild) return false;
        Session.Current.Wait(done => Guilds.Join(guild, _ => done(), static _ => false));
        return true;
    }

    [Often(2)]
    public bool KnockAtGuild(Random dice)
    {
        if (!IsLooking || Find(dice, GuildPrivacyType.Application) is not { } guild) return false;
        Session.Current.Wait(done => Guilds.Knock(guild, _ => done(), error =>
        {
            done();
            return error.m_ServerErrorCode == ErrorCode.EntryPending;
        }));
        return true;
    }

    [Often(2)]
    public bool FoundGuild(Random dice)
    {
        HearAnswers();
        if (!IsLooking || Player.Gold < GameData.Instance.GuildData.CostToCreate) return false;
        Session.Current.Wait(done => Guilds.Found($"Table {dice.Next()}", "Soup first.",
            CountriesDataStorage.Instance.DefaultCountry!.Id, GuildIconsDataStorage.Instance.DefaultIcon!.Id,
            new(GuildPrivacyType.Open, 1, 1), done, static _ => false));
        return true;
    }

    [Often(1)]
    public bool ChangeGuildRules(Random dice)
    {
        if (Player.GuildRole != GuildRole.Owner || Player.Gems < GameData.Instance.GuildData.CostToEdit) return false;
        Session.Current.Wait(done => GameRequest.GuildGetInfo(Player.GuildId!, reply =>
            Guilds.Edit(GuildManager.ReadGuild(reply), $"Soup at {dice.Next(24)}.", new(GuildPrivacyType.Application, 2, 3), done, static _ => false),
            static _ => false));
        return true;
    }

    [Often(2)]
    public bool LeaveGuild(Random dice)
    {
        if (!Player.IsInGuild()) return false;
        Session.Current.Wait(static done => Guilds.Leave(done, static _ => false));
        return true;
    }
}
