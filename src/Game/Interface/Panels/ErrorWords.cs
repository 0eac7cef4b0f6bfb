using System.Text.Json.Nodes;
using Tyrmoria.LocalServer;

namespace Tyrmoria.Game;

/// <summary>Describes an error in plain words for the player. The small line below is for whoever helps.</summary>
static class ErrorWords
{
    const int LongestMaintenanceHours = 1;

    public static (string Title, string Message, string Info) Of(Error error) => error is GameError own ? Of(own) : error.m_ServerErrorCode switch
    {
        ServerErrorCode.Maintenance =>
            (Get("maintenance"), Localization.Format("maintenance_message_text", EndOfMaintenance(error)) + "\n\n" + Get("maintenance_errorinfo_text"), ""),
        ServerErrorCode.MissedMaintenance => Notice("missed_maintenance_message", Get("session_expire_hint_bottom")),
        ServerErrorCode.SessionExpired => Notice("session_expire_hint_top", Get("session_expire_hint_bottom")),
        ServerErrorCode.InvalidToken => Notice("multiple_device_hint_top", Get("multiple_device_hint_bottom")),
        ServerErrorCode.ProfileMoved => Notice("move_profile_info_1", Localization.Format("move_profile_info_2", Get("btn_restart"))),
        ServerErrorCode.NotInvited => Notice("not_invited", ""),
        ServerErrorCode.SeqDesync => Trouble("critical_error_text", Get("error_sync")),
        ServerErrorCode.ProfileBlocked when SupportId(error) is { } id => Trouble("account_banned_message", "ID: " + id),
        ServerErrorCode.HardLock when IsOwnServerOutOfSpace => NoRoom(error),
        _ => Trouble("critical_error_text", Code(error)),
    };

    static (string, string, string) Of(GameError error) => error.m_GameCode switch
    {
        GameErrorCode.LOAD_SERVER_ERROR when OwnServer.Current?.Failure is OtherVersionException =>
            (Get("warn_download_title"), Localization.Format("other_version_open", Get("btn_reconnect")), Code(error)),
        GameErrorCode.LOAD_SERVER_ERROR when IsFolderClosed =>
            (Get("critical_error_title"), Localization.Format("data_folder_closed", DataFolder.Root), Code(error)),
        GameErrorCode.LOAD_SERVER_ERROR when Database.IsTooDeep(OwnServer.Folder) => Trouble("data_folder_deep", Code(error)),
        GameErrorCode.LOAD_SERVER_ERROR or GameErrorCode.REQUEST_RESPONSE_ERROR
            or GameErrorCode.REQUEST_ERROR or GameErrorCode.REQUEST_TIMED_OUT when IsOwnServerOutOfSpace =>
            NoRoom(error),
        // No network lies between the game and the server on this machine, so the player needn't check one.
        _ when error.IsSilence && OwnServer.Current is not null => Trouble("own_server_silent", Code(error)),
        GameErrorCode.LOADING_NETWORK_ERROR or GameErrorCode.REQUEST_ERROR or GameErrorCode.REQUEST_TIMED_OUT when Whereabouts.Joined is not null =>
            // During a game, a result may still have to be sent to the friend's server. It arrives later if the player waits.
            Scenes.ActiveName != SceneNames.Loading ? Trouble("friend_server_gone", Code(error))
                : (Get("critical_error_title"), Localization.Format("friend_server_silent", Get("btn_error_restart")), Code(error)),
        GameErrorCode.LOADING_NETWORK_ERROR when OwnServer.Current is null => Trouble("connection_error_text", Code(error)),
        GameErrorCode.REQUEST_RESPONSE_ERROR or GameErrorCode.REQUEST_RESPONSE_EXCEPTION or GameErrorCode.REQUEST_ERROR or GameErrorCode.REQUEST_TIMED_OUT =>
            Trouble("connection_error_text", Code(error)),
        GameErrorCode.NOT_ENOUGH_DISK_SPACE => (Get("critical_error_title"), UIHelper.GetNotEnoughMemoryNotificationText(FreeSpace.ForBalance), Code(error)),
        _ => Trouble("critical_error_text", Code(error)),
    };

    /// <summary>On a full disk the server on this machine doesn't start, or refuses to write. The player can solve that without help.</summary>
    public static bool IsOwnServerOutOfSpace => OwnServer.Current is not null && !FreeSpace.IsEnough(FreeSpace.ForGame);

    static bool IsFolderClosed
    {
        get
        {
            try
            {
                Directory.CreateDirectory(DataFolder.Root);
                File.Create(DataFolder.File("try"), 1, FileOptions.DeleteOnClose).Dispose();
                return false;
            }
            catch (Exception reason) when (reason is IOException or UnauthorizedAccessException) { return true; }
        }
    }

    static string Get(string term) => Localization.Get(term);
    static string Code(Error error) => Localization.Format("error_code", error.ErrorCodeToString());
    static (string, string, string) NoRoom(Error error) =>
        (Get("critical_error_title"), UIHelper.GetNotEnoughMemoryNotificationText(FreeSpace.ForGame), Code(error));
    static (string, string, string) Notice(string message, string info) => (Get("warn_download_title"), Get(message), info);
    static (string, string, string) Trouble(string message, string info) => (Get("critical_error_title"), Get(message), info);

    /// <summary>In local time, written as in the player's language.</summary>
    static string EndOfMaintenance(Error error)
    {
        if (!Helper.TryParseDateTime(error.m_RequestResponse?["maintenance_end"]?.ToString(), out DateTime end))
        {
            Log.Warning("The server doesn't say how long its maintenance lasts");
            end = ServerTime.UtcNow.AddHours(LongestMaintenanceHours);
        }
        return end.ToLocalTime().ToString("g", Localization.Habits);
    }

    /// <summary>The number by which the support finds a player whose account is closed.</summary>
    static string? SupportId(Error error)
    {
        PlayerProfile player = PlayerProfile.Instance;
        if (player.IsInited) return player.PlayerId;
        if (error.m_RequestResponse?["user"] is JsonObject told && told["seq"]?.ToString() is { Length: > 0 } id)
        {
            player.InitBlocked(id);
            return id;
        }
        Log.Error("The server names no number of the closed account");
        return null;
    }
}
