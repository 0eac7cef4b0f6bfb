using Tyrmoria.Engine;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>The map with all places where the enemies of one scout mission may stand, mission by mission.</summary>
sealed class SpawnsTest : Behaviour
{
    [FromLayout] Label m_Name = null!;
    [FromLayout] Label m_Hint = null!;

    readonly List<ScoutMissionData> m_MissionsCache = [.. ScoutMissionsDataStorage.Instance.Records];
    readonly List<Pin> m_Pins = [];
    int m_TargetObjectIndex;

    public static void Open()
    {
        SamplePlayer.Enter();
        MapMarks.Sources.Clear();
        Map map = MapScene.Create();
        // There is no player here, and so no castle to go back to.
        SceneObjects.Find<MapCanvas>()?.Object.SetActive(false);
        map.m_MapCamera.SetZoom(float.MaxValue);
        Layouts.Create<SpawnsTest>(map.Object.Parent)?.Object.SetActive(true);
    }

    protected override void Start() => UpdateView();

    void ShowNext() => Step(1);
    void ShowPrev() => Step(-1);

    void Step(int direction)
    {
        m_TargetObjectIndex += direction;
        if (m_TargetObjectIndex < 0 || m_TargetObjectIndex >= m_MissionsCache.Count) Log.Warning("Repeating objects...");
        m_TargetObjectIndex = (m_TargetObjectIndex + m_MissionsCache.Count) % m_MissionsCache.Count;
        UpdateView();
    }

    void UpdateView()
    {
        foreach (Pin pin in m_Pins) pin.Object.DestroyNow();
        m_Pins.Clear();
        ScoutMissionData mission = m_MissionsCache[m_TargetObjectIndex];
        DynamicObjectData? mark = DynamicObjectsDataStorage.Instance.GetById(mission.DynamicObjectId);
        SpawnData[] places = [.. mission.Spawns.Select(SpawnsDataStorage.Instance.GetById).OfType<SpawnData>()];
        m_Name.Text = $"{m_TargetObjectIndex + 1} / {m_MissionsCache.Count}   {Localization.Get(mission.Name ?? mission.Id)}";
        m_Hint.Text = $"{mission.DynamicObjectId}, {places.Length} places";
        if (mark?.GetIconPath() is not { } drawing)
        {
            Log.Error($"There is no picture for the mark '{mission.DynamicObjectId}'");
            return;
        }
        foreach (SpawnData place in places)
        {
            Pin pin = new(place, drawing);
            Map.Instance!.Place(pin);
            m_Pins.Add(pin);
        }
        if (places.Length > 0)
            Map.Instance!.m_MapCamera.SetPosition(new(places.Average(static place => place.PositionX), places.Average(static place => place.PositionY)));
    }

    sealed class Pin(SpawnData spawn, string drawing) : BaseMapObject
    {
        public override SpawnData? Spawn => spawn;
        protected override string Drawing => drawing;
        protected override void OnClick() => Log.Info($"{spawn.Id} in {spawn.EpisodeId}, at {spawn.PositionX}, {spawn.PositionY}");
    }
}
