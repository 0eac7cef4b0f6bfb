namespace Tyrmoria.Game;

sealed class ReconnectViewPreview : Preview
{
    protected override void Describe() => Add("between two scenes", static () =>
    {
        SceneLoaderView.Open();
        ReconnectView.Open().Object.SetActive(true);
    });
}
