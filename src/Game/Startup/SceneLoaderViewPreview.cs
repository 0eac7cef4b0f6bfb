namespace Tyrmoria.Game;

sealed class SceneLoaderViewPreview : Preview
{
    protected override void Describe() => Add("on the way", static () => SceneLoaderView.Open());
}
