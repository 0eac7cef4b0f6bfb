/*
 * Puts the loading screen into four fixed states: partly loaded, waiting for the network, asking
 * about a download and downloading. Each entry opens a fresh view through LoadingScene.
 */
namespace Tyrmoria.Game;

sealed class LoaderViewPreview : Preview
{
    protected override void Describe()
    {
        Add("half", static () =>
        {
            LoaderView view = LoadingScene.OpenView();
            view.SetProgress(0.68f);
            view.SetVersion("0.1.0.0-2.431\nServer: This machine\nPlayer 10001");
        });
        Add("no network", static () =>
        {
            LoaderView view = LoadingScene.OpenView();
            view.SetProgress(0);
            // Must come after SetProgress, which would replace this text with a tip. The 2 gives 2
            // % 3 + 1 = 3 dots.
            view.ShowNetworkWait(2);
        });
        Add("download", static () =>
        {
            LoadingScene.OpenView().SetProgress(0.5f);
            Dialog<BalanceDownloadPanel>().Ask(12.4);
        });
        Add("downloading", static () =>
        {
            LoadingScene.OpenView().SetProgress(0.52f);
            Dialog<BalanceDownloadPanel>().Ask(null);
            Dialog<BalanceDownloadPanel>().ShowProgress(0, 0.3f, "3.7 MB / 12.4 MB");
        });
    }
}
