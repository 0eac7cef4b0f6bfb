using System.Collections.Concurrent;

namespace Tyrmoria.Engine;

public sealed partial class ArtLibrary
{
    readonly ConcurrentDictionary<string, Lazy<Place>> m_Places = new();

    /// <summary>Battlefields, the castle hub ("hub") and the world map ("world").</summary>
    public string[] PlaceNames => Names("scenes");

    internal Place Place(string name) =>
        m_Places.GetOrAdd(name, static (name, art) => new Lazy<Place>(() => art.LoadPlace(name)), this).Value;

    /// <summary>Instead of a missing place: a calm meadow without anything on it.</summary>
    const string EmptyPlace = """
        { "size": [1280, 720], "layers": [
          { "rect": [0,0,1280,330], "grad": ["#6f8fc0", "#c8d4e0"] }, { "rect": [0,298,1280,422], "grad": ["#9aa888", "#64755c"] } ] }
        """;

    Place LoadPlace(string name) =>
        Try(() => new Place(name, ArtNode.ReadFile($"{Folder}/scenes/{name}.json"), Palettes), name) ??
        new Place(name, ArtNode.Parse("empty place", EmptyPlace), Palettes);
}
