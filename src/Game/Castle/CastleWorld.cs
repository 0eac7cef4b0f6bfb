using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>The painted castle, with nodes between its layers for the figures that live there. Positions are pixels of the painting.</summary>
sealed class CastleWorld : Behaviour
{
    /// <summary>The camera looks a little lower than the painting's middle, so that the road isn't hidden by the buttons.</summary>
    const float Lower = 46;

    /// <summary>The upper left corner of the painting, relative to the middle of the view when the camera isn't moved.</summary>
    static readonly Vector2 s_Corner = new(-Measures.CastleWidth * Measures.CastleUnit / 2, -Measures.ScreenHeight / 2 - Lower);

    readonly BaseBuilding[] m_Buildings = [];

    CastleWorld(Node world)
    {
        Painting = new BackdropNode("hub", world);
        Terrace = Painting.Room("terrace");
        Road = Painting.Room("road");
        Camera = world.Add(new Camera { Unit = Measures.CastleUnit, OrthographicSize = CastleCamera.CameraSize });
        Marks = new Node("marks", world) { SortingOrder = 1, Position = s_Corner };
        Chimneys = new Chimneys(this);
        CastleCamera.OnCameraMoved += Follow;
        CastleCamera = world.Add(new CastleCamera(Camera));
        world.Add(new CastlePeople(this));
        // A battle that was started for a test, without a player's data, returns here too. Then there are no buildings.
        if (!PlayerProfile.Instance.IsInited) return;
        m_Buildings = [new Castle(), new Academy(), new MageTower(), new Market(),
            new EndlessDungeon(), new Mine(), new Rating(), new Portal(), new Camp(), new Barracks(),
            new Expedition(), new Forge(), new SoulMarket(), new TowerBuilding()];
        foreach (BaseBuilding building in m_Buildings) BaseBuilding.Create(building, this);
    }

    public BackdropNode Painting { get; }

    /// <summary>The layer in front of the upper buildings and behind the lower ones.</summary>
    public Node Terrace { get; }

    /// <summary>The road, which lies in front of all buildings.</summary>
    public Node Road { get; }

    /// <summary>Names and marks, over everything else.</summary>
    public Node Marks { get; }

    public Chimneys Chimneys { get; }
    public Camera Camera { get; }
    public CastleCamera CastleCamera { get; }

    public static CastleWorld Create(Node scene)
    {
        Node world = new("castle world", scene);
        return world.Add(new CastleWorld(world));
    }

    /// <summary>Converts an x position on the painting to the units of the camera.</summary>
    public static float ToWorldX(float x) => x / Measures.CastleUnit - Measures.CastleWidth / 2;

    protected override void OnCreated() => TutorialTargets.Add("castle.building", this, BringIntoView);

    SceneObject? BringIntoView(string type)
    {
        if (Array.Find(m_Buildings, building => building.GetBuildingType().ToString() == type) is not { Object: Node found } building) return null;
        building.BringIntoView();
        return found;
    }

    /// <summary>Leads the player from a won mission to the building that it has unlocked.</summary>
    public void MoveCameraToBuildingAndEnter(BaseBuildingType type)
    {
        if (Array.Find(m_Buildings, building => building.GetBuildingType() == type) is not { } found) return;
        LookAtBuilding(WaySeconds);
        CastleCamera.DoAutoMoveCameraToWorldPosition(ToWorldX(((Node)found.Object).Position.X), found.Enter);
    }

    const float WaySeconds = 5;

    double m_LooksUntil;

    /// <summary>
    /// The view is moving to a building, or the building was repaired a moment ago. Until this ends, no dialog opens by itself and covers the building.
    /// </summary>
    public bool IsLookingAtBuilding => GameTime.RealtimeSinceStartup < m_LooksUntil;

    public void LookAtBuilding(float seconds) => m_LooksUntil = GameTime.RealtimeSinceStartup + seconds;

    /// <summary>Moves the near and far layers of the painting at different speeds. If the whole castle fits into the window, they stand still.</summary>
    void Follow(CastleCamera camera)
    {
        float half = Camera.OrthographicSize * Camera.Aspect, left = (Camera.Position.X - half + Measures.CastleWidth / 2) * Measures.CastleUnit;
        Painting.Pan = new Vector2(left, 0);
        Painting.Position = s_Corner + Painting.Pan;
    }

    protected override void OnDestroyed() => CastleCamera.OnCameraMoved -= Follow;
}
