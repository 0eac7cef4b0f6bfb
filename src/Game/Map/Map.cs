using System.Numerics;
using Tyrmoria.Balance;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>The painted world with its episodes, and everything that stands on it for a while.</summary>
sealed partial class Map : Behaviour
{
    /// <summary>Its name among the places of the art.</summary>
    public const string Picture = "world";

    readonly Dictionary<string, MapEpisode> m_Episodes = [];
    readonly Node m_EpisodesParent, m_Marks;
    readonly BackdropNode m_Painting;

    /// <summary>The live map, while there is one.</summary>
    public static Map? Instance { get; private set; }

    public MapCamera m_MapCamera { get; }

    Map(Node world)
    {
        m_Painting = new BackdropNode(Picture, world);
        Camera camera = world.Add(new Camera { Unit = MapPlaces.Unit(m_Painting) });
        Vector2 corner = camera.ToNodes(MapPlaces.UpperLeft);
        m_Painting.Position = corner;
        m_EpisodesParent = new Node("episodes", world) { SortingOrder = 1, Position = corner };
        m_Marks = new Node("marks", world) { SortingOrder = 2, Position = corner };
        m_MapCamera = world.Add(new MapCamera(camera));
    }

    public static Map Create(Node scene)
    {
        Node world = new("map", scene);
        return world.Add(new Map(world));
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        m_MapCamera.OnMoved -= FitMarks;
        if (Instance == this) Instance = null;
    }

    /// <summary>The episode on the map; none for one that has no place there.</summary>
    public MapEpisode? GetEpisode(string? id) => id is null ? null : m_Episodes.GetValueOrDefault(id);

    /// <summary>So that a dialog about one episode and the land around it can be seen together. None shows all again.</summary>
    public void ShowOnly(string? episodeId)
    {
        foreach ((string id, MapEpisode episode) in m_Episodes) episode.ShowHUD(episodeId is null || id == episodeId);
    }

    protected override void Start()
    {
        PlaceEpisodes();
        foreach (Func<IEnumerable<BaseMapObject>> source in MapMarks.Sources)
            foreach (BaseMapObject mark in source()) Place(mark);
        m_MapCamera.OnMoved += FitMarks;
        ProcessStart();
    }

    /// <summary>They stand along the road in the order of their numbers.</summary>
    void PlaceEpisodes()
    {
        Vector2[] places = [.. m_Painting.Episodes];
        foreach (EpisodeData episode in EpisodesDataStorage.Instance.Records)
            if (episode.Number > 0 && episode.Number <= places.Length)
                m_Episodes[episode.Id] = MapEpisode.Create(episode, places[episode.Number - 1], m_EpisodesParent);
    }

    /// <summary>One whose place the balance doesn't know is left out.</summary>
    public void Place(BaseMapObject mark)
    {
        if (mark.Spawn is not { } spawn) return;
        Node place = new(mark.GetType().Name, m_Marks) { Position = MapPlaces.OnPainting(new Vector2(spawn.PositionX, spawn.PositionY)), Scale = new Vector2(MarkScale) };
        // What stands further down hides what is behind it.
        place.SortingOrder = (int)place.Position.Y;
        place.Add(mark);
    }

    /// <summary>From far away the marks are larger than the land around them, or nobody could read them.</summary>
    float MarkScale => MathF.Sqrt(m_MapCamera.Camera.OrthographicSize / m_MapCamera.DefaultZoom);

    void FitMarks()
    {
        Vector2 scale = new(MarkScale);
        foreach (Node parent in (ReadOnlySpan<Node>)[m_EpisodesParent, m_Marks])
            foreach (SceneObject mark in parent.Children) ((Node)mark).Scale = scale;
    }
}
