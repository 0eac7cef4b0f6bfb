/*
 * Takes the size of the world map, its origin, the starting sector and the player's unit id from
 * the "map" config. OnInit fills them, and the private setters leave other classes able only to
 * read.
 */
using System.Numerics;
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>The world map.</summary>
public sealed class MapData() : GameDataBase("map")
{
    public float SizeX { get; private set; }
    public float SizeY { get; private set; }
    /// <summary>
    /// Null until OnInit has run, and readers must allow for null afterwards too.
    /// </summary>
    public string? PlayerUnitId { get; private set; }

    /// <summary>The sector in which the campaign begins.</summary>
    public string? DefaultSector { get; private set; }

    public Vector3 Origin { get; private set; }

    protected override void OnInit(JsonElement json)
    {
        SizeX = json.GetFloat("size_x");
        SizeY = json.GetFloat("size_y");
        PlayerUnitId = json.TextOrNone("player_unit_id");
        DefaultSector = json.TextOrNone("start_sector");
        JsonElement origin = json.Object("origin");
        Origin = new Vector3(origin.GetFloat("x"), origin.GetFloat("y"), origin.GetFloat("z"));
    }
}
