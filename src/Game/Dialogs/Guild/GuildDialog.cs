namespace Tyrmoria.Game;

/// <summary>The base class of the dialogs about guilds, with the notices that they share.</summary>
public abstract class GuildDialog : BaseDialog
{
    protected static PlayerProfile Player => PlayerProfile.Instance;
    protected static GuildData Rules => GameData.Instance.GuildData;

    /// <summary>
    /// Error handler that shows a notice for each refusal that the dialog knows. All other errors go to the general handler, which stops the game.
    /// </summary>
    /// <param name="known">an error code, the key of its notice, and what happens when the player has read it</param>
    protected NetworkRequest.ErrorHandler Refusals(params (int Code, string Term, Action? Read)[] known) => error =>
    {
        foreach ((int code, string term, Action? read) in known)
            if (error.m_ServerErrorCode == code) return Waiting.End(term, read);
        return false;
    };

    protected static void TellWhatOpensGuilds() => Navigator.Current.Toast(Helper.GetWhatOpensGuilds());

    protected static void ShowHelp() => UIManager.Instance?.GetDialog<GameHelperDialog>()?.Show(GameHelperMechanic.Castle);
}
