namespace Tyrmoria.Client;

/// <summary>What went wrong on the client's side. The names are part of the error reports.</summary>
public enum GameErrorCode
{
    Unknown = 0,
    /// <summary>The endpoint configuration could not be loaded from any source.</summary>
    LOADING_NETWORK_ERROR = 1,
    /// <summary>No game server could be chosen.</summary>
    LOAD_SERVER_ERROR = 2,
    /// <summary>The balance that ships with the game could not be unpacked.</summary>
    LOAD_ERROR_01 = 3,
    LOAD_ERROR_02 = 4,
    /// <summary>A balance or text download failed.</summary>
    DOWNLOAD_DATA = 5,
    /// <summary>A balance table could not be read.</summary>
    INIT_ERROR_01 = 6,
    /// <summary>The game configuration or a rule table could not be read.</summary>
    INIT_ERROR_02 = 7,
    /// <summary>The quests could not be read at start-up.</summary>
    PROFILE_ERROR_02 = 8,
    PROFILE_ERROR_03 = 9,
    /// <summary>The server replied with an error that isn't one of the game's error codes.</summary>
    REQUEST_RESPONSE_ERROR = 10,
    /// <summary>A reply could not be handled.</summary>
    REQUEST_RESPONSE_EXCEPTION = 11,
    /// <summary>No reply came.</summary>
    REQUEST_ERROR = 12,
    REQUEST_TIMED_OUT = 13,
    /// <summary>The tutorial's first battle was lost; only reported.</summary>
    BM_TUTORIAL_LOSE = 14,
    LOAD_SCENE_ERROR_01 = 15,
    LOAD_SCENE_ERROR_02 = 16,
    /// <summary>The world bosses could not be refreshed on a scene move.</summary>
    LOAD_SCENE_ERROR_03 = 17,
    /// <summary>The scout missions could not be refreshed on a scene move.</summary>
    LOAD_SCENE_ERROR_04 = 18,
    LOAD_SCENE_ERROR_05 = 19,
    /// <summary>The promo offers could not be refreshed.</summary>
    PROFILE_OFFERS_ERROR = 20,
    CENTRAL_SAVE = 22,
    /// <summary>A platform sign-in failed.</summary>
    AUTH_PROVIDER_LOGIN_ERROR = 23,
    /// <summary>A download needs more free disk space than there is.</summary>
    NOT_ENOUGH_DISK_SPACE = 25,
    DEBUG_LOG_ANALYTICS = 26,
    DEBUG_LOG_ERROR = 27,
    DEBUG_QA_SETTINGS = 28,
    DEBUG_EXCEPTION = 31,
}
