/*
 * Reads the avatars that a player can have and builds the path of each picture from its name in
 * the table.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

public sealed class PlayerAvatarData : IDataStorageObject
{
    public string Id { get; private set; } = null!;

    /// <summary>The name of the picture in the folder of the avatars.</summary>
    public string? Icon { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Icon = json.TextOrNone("icon");
        return true;
    }

    /// <summary>
    /// Without an icon the result is the bare folder, not null.
    /// </summary>
    public string GetIconPath() => "Art/icon/Avatars/" + Icon;
}

public sealed class PlayerAvatarsDataStorage() : BaseDataStorage<PlayerAvatarData, PlayerAvatarsDataStorage>("avatars");
