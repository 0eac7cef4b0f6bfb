namespace Tyrmoria.Game;

/// <summary>Free space on the player's disk, in megabytes.</summary>
static class FreeSpace
{
    public static float ForBalance => LocalGameState.ServerConfig?.BalanceMemoryReserveMb ?? ServerConfig.BalanceMemoryReserveDefaultMb;
    public static float ForGame => LocalGameState.ServerConfig?.GameStartMemoryReserveMb ?? ServerConfig.GameStartMemoryReserveDefault;

    public static bool IsEnough(float megabytes) => Helper.ConvertBytesToMb(PlatformPlugins.GetAvailableDiskSpaceBytes()) >= megabytes;

    /// <summary>Goes on as soon as there is enough space. Until then the player is asked to free some.</summary>
    public static void Ensure(float megabytes, Action then)
    {
        if (IsEnough(megabytes)) then();
        else UIManager.Instance?.GetDialog<AlertDialog>()
            ?.Show(UIHelper.GetNotEnoughMemoryNotificationText(megabytes), Localization.Get("btn_continue"), () => Ensure(megabytes, then));
    }
}
