/*
 * Gathers facts about the player, the build and the machine in two forms: a JSON object for the
 * game server and plain text for a mail. CreateErrorTemplate nests the result of GetDeviceInfo
 * under "device", while SendBugReport hands the text of CreateBugReport to the platform's mail
 * function. Both forms read the state at the moment of the call and keep nothing, and both take
 * the connection from ConnectionName.
 */
using System.Net.NetworkInformation;
using System.Text;
using System.Text.Json.Nodes;

namespace Tyrmoria.Client;

/// <summary>What goes to the game server or the support when something went wrong.</summary>
public static class ReportsHelper
{
    extension(Helper)
    {
        /// <summary>The beginning of every report to the game server: who, with which build, on what machine.</summary>
        public static JsonObject CreateErrorTemplate() => new()
        {
            ["user_id"] = RequestsManager.Player?.ProfileId ?? "",
            ["support_id"] = RequestsManager.Player?.PlayerId ?? "",
            ["session"] = LocalGameState.SessionCounter,
            ["app"] = new JsonObject
            {
                ["bundle"] = AppInfo.Identifier,
                ["version"] = LocalGameState.GetApplicationVersion(),
                ["build_number"] = Helper.GetBuildNumber(),
                ["balance"] = LocalGameState.GetBalanceDisplayVersion(),
                ["server_id"] = LocalGameState.CurrentGameServerInfo?.m_Id ?? "unknown",
                ["store"] = PlatformPlugins.GetStoreName(),
            },
            ["device"] = GetDeviceInfo(),
        };

        // Builds a new object at each call, which matters because a JsonNode can have only one
        // parent: the same object can't be put into two reports.
        public static JsonObject GetDeviceInfo()
        {
            DeviceDescription device = PlatformPlugins.Current.Device;
            return new JsonObject
            {
                ["platform"] = Helper.GetDevicePlatformName(),
                ["model"] = device.Model,
                ["os"] = device.OperatingSystem,
                ["graphicsDeviceVendor"] = device.GraphicsVendor,
                ["graphicsDeviceName"] = device.GraphicsName,
                ["graphicsDeviceType"] = device.GraphicsApiNumber,
                ["memorySize"] = device.MemoryMb,
                ["locale"] = PlatformPlugins.GetDeviceLanguage(),
                ["connection"] = ConnectionName(),
            };
        }

        /// <summary>Opens a letter to the support in the player's mail program.</summary>
        public static void SendBugReport(Error? error = null)
        {
            string environment = LocalGameState.GetEnvironmentString();
            // Only the production environment goes unnamed; in one called "test" the subject would
            // start with the app's name followed by "test".
            string name = environment == LocalGameState.ProductionEnvName ? AppInfo.Name : $"{AppInfo.Name} {environment}";
            PlatformPlugins.OpenMail(GameConfig.Instance.GetSupportEmail() ?? "", $"{name} - {Localization.Get("bug_report")}", CreateBugReport(error));
        }

        public static string CreateBugReport(Error? error)
        {
            const string Line = "==============================";
            DeviceDescription device = PlatformPlugins.Current.Device;
            StringBuilder text = new();
            // The leading line breaks leave empty lines above the warnings, at the top of the
            // mail.
            text.Append($"\n\n\n{Localization.Get("mail_warning_1")}\n{Line}\n{Localization.Get("mail_warning_2")}\n{Line}\n");
            text.Append($"App Name: {AppInfo.Name}\nBuild: {LocalGameState.GetBuildDisplayName()}\n"
                + $"Bundle: {AppInfo.Identifier}\nPlatform: {Helper.GetDevicePlatformName()}\n");
            // The ids are left out until the player is inited, whereas the JSON template writes
            // empty strings when there is no player.
            if (RequestsManager.Player is { IsInited: true } player) text.Append($"Profile Id: {player.ProfileId}\nPlayer Id: {player.PlayerId}\n");
            text.Append($"Server: {LocalGameState.CurrentGameServerInfo?.m_Name ?? "unknown"}\nStore: {PlatformPlugins.GetStoreName()}\n");
            text.Append($"Device: {device.Model} | {device.OperatingSystem} | {device.GraphicsVendor} | "
                + $"{device.GraphicsName} | {device.GraphicsApi} | {device.MemoryMb}\n");
            text.Append($"Connection: {ConnectionName()}\n\n");
            // Without an error, as when SendBugReport is called with no argument, the text ends
            // after the connection.
            if (error is not null) text.Append(error.DumpDebugInfo(true)).Append('\n');
            return text.ToString();
        }

        // Tells only whether some network interface is up: a cable also gives "wi-fi", and neither
        // word says whether the game server can be reached.
        static string ConnectionName() => NetworkInterface.GetIsNetworkAvailable() ? "wi-fi" : "offline";
    }
}
