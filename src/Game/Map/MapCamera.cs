using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>One finger moves the map, two fingers or the wheel zoom it. The place under the finger or the mouse stays there.</summary>
sealed partial class MapCamera(Camera camera) : Behaviour
{
    /// <summary>Half the height of the farthest view, in units of the map, if the map is large enough for it.</summary>
    const float AuthoredSize = 7.2f;

    /// <summary>The factor by which one step of the wheel changes the size of the view.</summary>
    const float WheelStep = 0.84f;

    /// <summary>Zooming with the wheel is smooth: this share of the way to the target is left after a second.</summary>
    const float GlideRest = 0.00002f;

    Vector2 m_LastPanPosition, m_ZoomPlace;
    int m_PanFingerId;
    bool m_IsPanningStarted, m_IsPinchStarted;
    float m_ZoomTarget;

    /// <summary>Raised after every change of the view.</summary>
    public event Action? OnMoved;

    public Camera Camera => camera;
    public float DefaultZoom { get; private set; }

    /// <summary>The size of the view when the camera is nearest.</summary>
    public float MinOrthoSize { get; private set; }

    /// <summary>The size of the view when the camera is farthest. It is smaller in a wide window.</summary>
    public float MaxOrthoSize { get; private set; }

    static MapData Area => GameData.Instance.Map;

    protected override void OnCreated()
    {
        Fit();
        SetZoom(DefaultZoom);
    }

    /// <summary>Limits the zoom, so that the edge of the map is never visible, however wide the window is.</summary>
    [Listens(typeof(Screen), nameof(Screen.Resized))]
    void Fit()
    {
        MaxOrthoSize = MathF.Min(MathF.Min(AuthoredSize, Area.SizeY / 2), Area.SizeX / (2 * camera.Aspect));
        DefaultZoom = MathF.Min(AuthoredSize / 2, MaxOrthoSize);
        MinOrthoSize = MathF.Min(AuthoredSize / 4, MaxOrthoSize);
        SetZoom(camera.OrthographicSize);
    }

    public void SetZoom(float value)
    {
        m_ZoomTarget = camera.OrthographicSize = Math.Clamp(value, MinOrthoSize, MaxOrthoSize);
        SetPosition(camera.Position);
    }

    /// <summary>Moves the view to this place, or as near to it as the map's edge allows.</summary>
    public void SetPosition(Vector2 place)
    {
        float high = camera.OrthographicSize, wide = high * camera.Aspect;
        camera.Position = new Vector2(
            Within(place.X, Area.Origin.X + wide, Area.Origin.X + Area.SizeX - wide),
            Within(place.Y, Area.Origin.Y + high, Area.Origin.Y + Area.SizeY - high));
        OnMoved?.Invoke();
    }

    // The bounds may cross by a rounding error when the whole map is seen.
    static float Within(float value, float least, float most) => value < least ? least : MathF.Min(value, most);

    protected override void Update()
    {
        ReadOnlySpan<Touch> touches = InputState.Touches;
        if (TutorialManager.Instance.IsActive() || touches.Length == 0) m_IsPanningStarted = m_IsPinchStarted = false;
        else if (touches.Length == 1) FollowFinger(touches[0]);
        else if (touches.Length == 2) FollowFingers(touches[0], touches[1]);
        if (touches.Length == 0 && !TutorialManager.Instance.IsActive()) FollowWheel();
    }

    void FollowFinger(Touch touch)
    {
        if (touch.Phase == TouchPhase.Began)
        {
            m_ZoomTarget = camera.OrthographicSize;
            m_IsPinchStarted = false;
            m_IsPanningStarted = !Pointers.IsOverInterface(touch.Position);
            (m_LastPanPosition, m_PanFingerId) = (touch.Position, touch.FingerId);
        }
        else if (touch.IsOver) m_IsPanningStarted = m_IsPinchStarted = false;
        else if (m_IsPanningStarted && touch.FingerId == m_PanFingerId && touch.Movement != default) Pan(touch.Position);
    }

    void Pan(Vector2 position)
    {
        Vector2 moved = (m_LastPanPosition - position) / (Screen.Height / 2f) * camera.OrthographicSize;
        m_LastPanPosition = position;
        SetPosition(camera.Position + new Vector2(moved.X, -moved.Y));
    }

    void FollowFingers(Touch first, Touch second)
    {
        if (second.Phase == TouchPhase.Began && (m_IsPanningStarted || first.Phase == TouchPhase.Began))
        {
            m_IsPanningStarted = false;
            m_IsPinchStarted = !Pointers.IsOverInterface(second.Position);
        }
        if (!m_IsPinchStarted) return;
        float before = Vector2.Distance(first.Position - first.Movement, second.Position - second.Movement),
            now = Vector2.Distance(first.Position, second.Position);
        if (before > 1 && now > 1) ZoomAt(camera.OrthographicSize * before / now, (first.Position + second.Position) / 2);
    }

    void FollowWheel()
    {
        if (InputState.Wheel.Y != 0 && !Pointers.IsOverInterface(InputState.PointerPosition))
        {
            m_ZoomTarget = Math.Clamp(m_ZoomTarget * MathF.Pow(WheelStep, InputState.Wheel.Y), MinOrthoSize, MaxOrthoSize);
            m_ZoomPlace = InputState.PointerPosition;
        }
        float size = camera.OrthographicSize, target = m_ZoomTarget;
        if (size == target) return;
        float next = target + (size - target) * MathF.Pow(GlideRest, GameTime.DeltaTime);
        ZoomAt(MathF.Abs(next - target) < 0.002f ? target : next, m_ZoomPlace);
        m_ZoomTarget = target;
    }

    /// <summary>Changes the zoom, while the place under this pixel stays there.</summary>
    void ZoomAt(float size, Vector2 pixel)
    {
        Vector2 before = camera.ScreenToWorld(pixel);
        m_ZoomTarget = camera.OrthographicSize = Math.Clamp(size, MinOrthoSize, MaxOrthoSize);
        SetPosition(camera.Position + before - camera.ScreenToWorld(pixel));
    }
}
