namespace Tyrmoria.Game;

static class WaitingDialogs
{
    extension(BaseDialog dialog)
    {
        /// <summary>Takes no input and says so, until the answer is there.</summary>
        public void SetWaiting(bool waits)
        {
            if (waits)
            {
                dialog.LockDialog();
                dialog.ShowLoadingIndicator();
            }
            else
            {
                dialog.UnlockDialog();
                dialog.HideLoadingIndicator();
            }
        }
    }
}
