using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>Pans over the castle with a finger, the mouse or the wheel, and glides to a building when it is asked to.</summary>
sealed partial class CastleCamera(Camera camera) : Behaviour
{
    /// <summary>Half the height of the view, in units of the world.</summary>
    public const float CameraSize = 5.4f;

    const float BackgroundWidth = Measures.CastleWidth;

    /// <summary>Units a second of a move that nobody holds.</summary>
    const float AutoSpeed = 20;

    /// <summary>A press that wanders less than this, in units of the interface, is no pan yet.</summary>
    const float PanBegins = 8;

    const float WheelStep = 2.4f;

    /// <summary>After every move of the view.</summary>
    public static event Action<CastleCamera>? OnCameraMoved;

    float m_MinX, m_MaxX, m_Start, m_Target, m_Elapsed;
    Vector2 m_LastPanPosition, m_PressPosition;
    bool m_IsPanningStarted, m_IsMoving;
    Action? m_AutoMoveCameraCallback;

    /// <summary>The view follows a finger: what was pressed isn't tapped any more.</summary>
    public bool IsPanning { get; private set; }

    public float X => camera.Position.X;

    protected override void OnCreated() => Fit();

    /// <summary>A window wider than the castle comes closer: nobody sees the end of the world.</summary>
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
        // A lesson that begins in the middle of a drag ends it, or no press on a building would count any more.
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
        // At the castle's end nothing moves, and a press stays a press.
        float before = X;
        FinishMove(X + moved);
        IsPanning |= X != before;
    }

    /// <summary>Up and left lead to the left; turned on, it goes on from where it was going.</summary>
    void Turn(Vector2 wheel) => DoAutoMoveCameraToWorldPosition((m_IsMoving ? m_Target : X) + (wheel.X - wheel.Y) * WheelStep);

    void FinishMove(float x)
    {
        camera.Position = new Vector2(Math.Clamp(x, m_MinX, m_MaxX), 0);
        OnCameraMoved.RaiseSafely(this);
    }

    /// <summary>Glides there. The callback runs once: on arrival, or when something else moves the view.</summary>
    public void DoAutoMoveCameraToWorldPosition(float positionX, Action? callbackCompletion = null)
    {
        StopAutoMoveCamera();
        m_AutoMoveCameraCallback = callbackCompletion;
        (m_Start, m_Target, m_Elapsed) = (X, Math.Clamp(positionX, m_MinX, m_MaxX), 0);
        m_IsMoving = true;
        if (MathF.Abs(m_Target - m_Start) < 0.00001f) StopAutoMoveCamera();
    }

    /// <summary>Asked in each frame, it starts only once.</summary>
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
