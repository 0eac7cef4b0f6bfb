namespace Tyrmoria.Game;

sealed class ReconnectViewPreview : Preview
{
    protected override void Describe()
    {
        Add("between two scenes", static () =>
        {
            SceneLoaderView.Open();
            ReconnectView.Open().Object.SetActive(true);
        });
        Add("at a friend's", static () =>
        {
            SceneLoaderView.Open();
            Whereabouts.Stand(new JoinedServer("https://192.168.178.24:7351", null, "", "me", "", "Wil"));
            ReconnectView.Open().Object.SetActive(true);
        });
    }
}
