using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A section of a building or a mode, which has a name and a sentence about itself.</summary>
public abstract class BuildingData(string configName) : GameDataBase(configName)
{
    public string? Name { get; private set; }
    public string? Description { get; private set; }

    protected override void OnInit(JsonElement json)
    {
        Name = json.TextOrNone("name");
        Description = json.TextOrNone("description");
    }
}
