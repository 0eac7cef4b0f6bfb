namespace Tyrmoria.Client;

/// <summary>Asks the game server for texts that are missing here.</summary>
sealed class TextLine : ITextLine
{
    public void Fetch(string terms, string locale, Action<JsonObject> done, Action failed) =>
        RequestsManager.Instance.SendWithoutOrder(ServerAPI.DownloadTranslations(terms, locale, RequestsManager.Instance.Token, reply => done(reply), _ =>
        {
            failed();
            return true;
        }));
}
