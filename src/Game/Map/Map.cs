using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>The painted world with its episodes, and everything that stands on it for a while.</summary>
sealed partial class Map : Behaviour
{
    /// <summary>The name of the map's painting.</summary>
    public const string Picture = "world";

    readonly Dictionary<string, MapEpisode> m_Episodes = [];
    /// <summary>The positions of the sectors' names, in the order of the sectors' numbers. They lie where there is room between two rows of the road.</summary>
    static readonly Vector2[] s_Names = [new(1300, 1172), new(1300, 746), new(1300, 336)];

    /// <summary>The alpha of the sectors' names while the episodes' names are hidden.</summary>
    const float NamesFar = 0.95f;

    readonly Node m_EpisodesParent, m_Marks, m_Names;
    readonly BackdropNode m_Painting;
    float m_Detail;
    float? m_Wanted;
    Tween? m_Fading;

    /// <summary>The open map, or null.</summary>
    public static Map? Instance { get; private set; }

    public MapCamera m_MapCamera { get; }

    Map(Node world)
    {
        m_Painting = new BackdropNode(Picture, world);
        Camera camera = world.Add(new Camera { Unit = MapPlaces.Unit(m_Painting) });
        Vector2 corner = camera.ToNodes(MapPlaces.UpperLeft);
        m_Painting.Position = corner;
        m_Names = new Node("names", world) { SortingOrder = 3, Position = corner };
        foreach (SectorData sector in SectorsDataStorage.Instance.Records)
            if (sector.IsCampaign && sector.Number > 0 && sector.Number <= s_Names.Length) WriteName(sector, m_Names);
        m_EpisodesParent = new Node("episodes", world) { SortingOrder = 1, Position = corner };
        m_Marks = new Node("marks", world) { SortingOrder = 2, Position = corner };
        m_MapCamera = world.Add(new MapCamera(camera));
    }

    /// <summary>
    /// Writes the name of a sector as on an old map: large, and hardly darker than the land. It lies above the shields of the episodes, because in a narrow
    /// window they overlap.
    /// </summary>
    static void WriteName(SectorData sector, Node names) => _ = new Label("name", names)
    {
        Text = Localization.Get(sector.Name ?? ""), Style = "big", FontSize = 54, Capitals = true, Position = s_Names[sector.Number - 1],
    };

    public static Map Create(Node scene)
    {
        Node world = new("map", scene);
        return world.Add(new Map(world));
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        m_MapCamera.OnMoved -= FitMarks;
        s_Left = (m_MapCamera.Camera.Position, m_MapCamera.Camera.OrthographicSize);
        if (Instance == this) Instance = null;
    }

    /// <summary>The episode on the map, or null if it has no place there.</summary>
    public MapEpisode? GetEpisode(string? id) => id is null ? null : m_Episodes.GetValueOrDefault(id);

    /// <summary>
    /// Hides the marks of all other episodes, so that a dialog about one episode and the land around it can be seen together. Null shows all again.
    /// </summary>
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

    /// <summary>Places the episodes along the road in the order of their numbers.</summary>
    void PlaceEpisodes()
    {
        Vector2[] places = [.. m_Painting.Episodes];
        foreach (EpisodeData episode in EpisodesDataStorage.Instance.Records)
            if (episode.Number > 0 && episode.Number <= places.Length)
                m_Episodes[episode.Id] = MapEpisode.Create(episode, places[episode.Number - 1], m_EpisodesParent);
    }

    /// <summary>Puts an object on the map, unless the balance doesn't contain its place.</summary>
    public void Place(BaseMapObject mark)
    {
        if (mark.Spawn is not { } spawn) return;
        Node place = new(mark.GetType().Name, m_Marks)
        {
            Position = MapPlaces.OnPainting(new Vector2(spawn.PositionX, spawn.PositionY)), Scale = new Vector2(MarkScale)
        };
        // What stands further down hides what is behind it.
        place.SortingOrder = (int)place.Position.Y;
        place.Add(mark);
    }

    /// <summary>When the time of the chests is over, replaces them with new ones at other places, also while the player looks at the map.</summary>
    [Listens(typeof(RequestsManager), nameof(RequestsManager.OnServerAnswered))]
    internal void RenewChests()
    {
        if (PlayerProfile.Instance.NeedRefreshMapRewards()) MapScene.UpdateChests(() =>
        {
            // The answer may come when the map has closed.
            if (Instance != this) return;
            foreach (MapRewardObject gone in SceneObjects.FindAll<MapRewardObject>().ToArray()) gone.Object.Destroy();
            foreach (BaseMapObject chest in MapRewardObject.CreateAll()) Place(chest);
        });
    }

    /// <summary>When the player zooms out, the marks shrink less than the land around them. Otherwise nobody could read them.</summary>
    float MarkScale => MathF.Sqrt(m_MapCamera.Camera.OrthographicSize / m_MapCamera.DefaultZoom);

    /// <summary>
    /// Whether the map shows the names of the episodes instead of those of the sectors. In every window the farthest view shows the sectors' names, and the
    /// default zoom the episodes' names.
    /// </summary>
    bool IsNear
    {
        get
        {
            const float Least = 1.15f, Lands = 1.6f;
            float usual = m_MapCamera.DefaultZoom;
            return m_MapCamera.Camera.OrthographicSize < usual * Math.Clamp(m_MapCamera.MaxOrthoSize / usual * 0.9f, Least, Lands);
        }
    }

    /// <summary>Sets how visible the names are. They always fade completely, wherever the zoom stops, because half-faded names look like dirt.</summary>
    void ShowNames(float detail)
    {
        m_Detail = detail;
        m_Names.Alpha = NamesFar * (1 - detail);
        foreach (MapEpisode episode in m_Episodes.Values) episode.Detail = detail;
    }

    void FitMarks()
    {
        float wanted = IsNear ? 1 : 0;
        if (wanted != m_Wanted)
        {
            const float FadeSeconds = 0.2f;
            m_Fading?.Kill();
            // When the map opens, the names are there at once.
            if (m_Wanted is null) ShowNames(wanted);
            else m_Fading = Tweens.To(FadeSeconds, () => m_Detail, ShowNames, wanted).InRealTime().OwnedBy(Object);
            m_Wanted = wanted;
        }
        Vector2 scale = new(MarkScale);
        foreach (Node parent in (ReadOnlySpan<Node>)[m_EpisodesParent, m_Marks])
            foreach (SceneObject mark in parent.Children) ((Node)mark).Scale = scale;
    }
}
