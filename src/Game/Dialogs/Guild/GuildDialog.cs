namespace Tyrmoria.Game;

/// <summary>What the screens about guilds have in common: they wait for the server, and tell its refusals in words.</summary>
public abstract class GuildDialog : BaseDialog
{
    protected static PlayerProfile Player => PlayerProfile.Instance;
    protected static GuildData Rules => GameData.Instance.GuildData;

    /// <summary>Those of the server that the screen knows; all others stop the game.</summary>
    /// <param name="known">a code, the term that tells it, and what happens when it was read</param>
    protected NetworkRequest.ErrorHandler Refusals(params (int Code, string Term, Action? Read)[] known) => error =>
    {
        foreach ((int code, string term, Action? read) in known)
            if (error.m_ServerErrorCode == code) return Waiting.End(term, read);
        return false;
    };

    protected static void TellWhatOpensGuilds() => Navigator.Current.Toast(Helper.GetWhatOpensGuilds());

    protected static void ShowHelp() => UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(GameHelperMechanic.Castle);
}
