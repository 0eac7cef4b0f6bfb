using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>Pans over the castle with a finger, the mouse or the wheel, and glides to a building when it is asked to.</summary>
sealed partial class CastleCamera(Camera camera) : Behaviour
{
    /// <summary>Half the height of the view, in units of the world.</summary>
    public const float CameraSize = 5.4f;

    const float BackgroundWidth = Measures.CastleWidth;

    /// <summary>The speed of an automatic move, in units per second.</summary>
    const float AutoSpeed = 20;

    /// <summary>A press that moves less than this, in units of the interface, is no pan yet.</summary>
    const float PanBegins = 8;

    const float WheelStep = 2.4f;

    /// <summary>Raised after every move of the view.</summary>
    public static event Action<CastleCamera>? OnCameraMoved;

    float m_MinX, m_MaxX, m_Start, m_Target, m_Elapsed;
    Vector2 m_LastPanPosition, m_PressPosition;
    bool m_IsPanningStarted, m_IsMoving;
    Action? m_AutoMoveCameraCallback;

    /// <summary>The view follows a finger, so the release doesn't count as a tap.</summary>
    public bool IsPanning { get; private set; }

    public float X => camera.Position.X;

    protected override void OnCreated() => Fit();

    /// <summary>If the window is wider than the castle, the camera zooms in, so that the edge of the painting is never visible.</summary>
    [Listens(typeof(Screen), nameof(Screen.Resized))]
    void Fit()
    {
        camera.OrthographicSize = MathF.Min(CameraSize, BackgroundWidth / 2 / camera.Aspect);
        m_MaxX = MathF.Max(BackgroundWidth / 2 - camera.OrthographicSize * camera.Aspect, 0);
        m_MinX = -m_MaxX;
        FinishMove(X);
    }

    protected override void Update()
    {
        // A lesson that begins in the middle of a drag ends the drag. Otherwise no press on a building would count any more.
        if (TutorialManager.Instance.IsActive()) IsPanning = m_IsPanningStarted = false;
        else FollowHand();
        if (m_IsMoving) AutoMove();
    }

    void FollowHand()
    {
        if (InputState.Touches.Length == 0)
        {
            IsPanning = m_IsPanningStarted = false;
            if (InputState.Wheel != default && !Pointers.IsOverInterface(InputState.PointerPosition)) Turn(InputState.Wheel);
            return;
        }
        Touch touch = InputState.Touches[0];
        if (touch.Phase == TouchPhase.Began)
        {
            IsPanning = false;
            m_IsPanningStarted = !Pointers.IsOverInterface(touch.Position);
            m_PressPosition = m_LastPanPosition = touch.Position;
        }
        else if (touch.IsOver) m_IsPanningStarted = false;
        else if (m_IsPanningStarted && touch.Movement != default) Pan(touch.Position);
    }

    /// <summary>The picture stays under the finger.</summary>
    void Pan(Vector2 position)
    {
        if (!IsPanning && MathF.Abs(position.X - m_PressPosition.X) < PanBegins * Interface.Scale) return;
        StopAutoMoveCamera();
        float moved = (m_LastPanPosition.X - position.X) / (Screen.Height / 2f) * camera.OrthographicSize;
        m_LastPanPosition = position;
        // At the edge of the castle the view doesn't move, so the press can still become a tap.
        float before = X;
        FinishMove(X + moved);
        IsPanning |= X != before;
    }

    /// <summary>
    /// Turning the wheel up or to the left moves the view to the left. If the view is still moving, the next turn continues from the target of that move.
    /// </summary>
    void Turn(Vector2 wheel) => DoAutoMoveCameraToWorldPosition((m_IsMoving ? m_Target : X) + (wheel.X - wheel.Y) * WheelStep);

    void FinishMove(float x)
    {
        camera.Position = new Vector2(Math.Clamp(x, m_MinX, m_MaxX), 0);
        OnCameraMoved.RaiseSafely(this);
    }

    /// <summary>Moves the view smoothly to this position. The callback runs once: on arrival, or when something else moves the view.</summary>
    public void DoAutoMoveCameraToWorldPosition(float positionX, Action? callbackCompletion = null)
    {
        StopAutoMoveCamera();
        m_AutoMoveCameraCallback = callbackCompletion;
        (m_Start, m_Target, m_Elapsed) = (X, Math.Clamp(positionX, m_MinX, m_MaxX), 0);
        m_IsMoving = true;
        if (MathF.Abs(m_Target - m_Start) < 0.00001f) StopAutoMoveCamera();
    }

    /// <summary>Moves the view to this position. It can be called in each frame: the move starts only once.</summary>
    public void MoveTo(float positionX)
    {
        positionX = Math.Clamp(positionX, m_MinX, m_MaxX);
        if (m_IsMoving ? m_Target != positionX : X != positionX) DoAutoMoveCameraToWorldPosition(positionX);
    }

    public void StopAutoMoveCamera()
    {
        m_IsMoving = false;
        Action? whoWaits = m_AutoMoveCameraCallback;
        m_AutoMoveCameraCallback = null;
        whoWaits?.Invoke();
    }

    void AutoMove()
    {
        float duration = MathF.Abs(m_Target - m_Start) / AutoSpeed;
        m_Elapsed += GameTime.DeltaTime;
        FinishMove(m_Start + (m_Target - m_Start) * Math.Clamp(m_Elapsed / duration, 0, 1));
        if (m_Elapsed >= duration) StopAutoMoveCamera();
    }
}
