using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>The ground on which a battle is fought, and the camera that shows all of it in every window.</summary>
sealed partial class BattleEnvironment(Camera camera, FieldLayers layers) : Behaviour
{
    const float CameraMinSize = 5;
    const float WidestAspect = 16f / 9;

    /// <summary>Height of the picture at which the ground begins, and how much more of the ground a narrow window shows.</summary>
    const float Horizon = 300, Beyond = 240;

    /// <summary>Room at the left edge for what the heroes in the last row carry behind them, and how much is added beside an open list.</summary>
    const float Elbow = 24, ElbowBesideList = 32;

    static readonly Vector2 s_Middle = new Vector2(Measures.ScreenWidth, Measures.ScreenHeight) / 2;

    bool _cameraSetupCompleted;
    BackdropNode? _background;
    CloudShadows? m_Clouds;

    public Camera Camera => camera;

    /// <summary>
    /// Width at the window's right edge that a list covers, in units of the interface. The camera zooms
    /// out until both armies are visible beside the list; the picture behind them stays where it is.
    /// </summary>
    public float Covered
    {
        get;
        set
        {
            field = value;
            SetupCamera(force: true);
        }
    }

    public void Setup(BattleBackgroundType backgroundType)
    {
        SetupCamera(force: false);
        SetupBackground(backgroundType);
    }

    public void SetupCamera(bool force)
    {
        if (_cameraSetupCompleted && !force) return;
        float aspect = (float)Screen.Width / Screen.Height, size = SizeFor(aspect);
        float width = 2 * size * Field.Unit * aspect, covered = Covered / Interface.Size.X * width, elbow = Elbow + MathF.Min(covered, ElbowBesideList);
        float nearness = MathF.Min(1, (width - covered) / (Measures.ScreenWidth + elbow));
        camera.Unit = Field.Unit;
        camera.OrthographicSize = size / nearness;
        float asideFromMiddle = MathF.Max(0, elbow - ((width - covered) / nearness - Measures.ScreenWidth) / 2);
        Vector2 view = new(s_Middle.X - asideFromMiddle + covered / 2 / nearness, Measures.BattleY + (s_Middle.Y - Measures.BattleY) / nearness);
        camera.Position = camera.FromNodes(view);
        _cameraSetupCompleted = true;
        FitBackground(2 * size * Field.Unit, view, nearness);
    }

    /// <summary>Half of the height that the camera shows. It is larger in narrow windows, so that no unit is cut off at the sides.</summary>
    public static float SizeFor(float aspect) => MathF.Max(WidestAspect / aspect * CameraMinSize, CameraMinSize);

    public void SetupBackground(BattleBackgroundType backgroundType)
    {
        string place = ResourcesHelper.GetBattleBackground(backgroundType);
        if (_background?.Name == place) return;
        _background?.Destroy();
        _background = new BackdropNode(place, layers.Background);
        m_Clouds?.Object.Destroy();
        m_Clouds = Grounds.IsUnderTheSky(backgroundType)
            ? CloudShadows.Create(layers.Ground, Horizon, Measures.ScreenHeight + Beyond, 2 * Measures.ScreenWidth) : null;
        SetupCamera(force: true);
    }

    /// <summary>Scales the background until it covers the view, around the ground on which the units stand.</summary>
    /// <param name="height">height of the view when no list is open</param>
    void FitBackground(float height, Vector2 view, float nearness)
    {
        if (_background is null) return;
        float width = height * Screen.Width / Screen.Height;
        Vector2 size = _background.Size;
        float scale = MathF.Max(width / size.X, height / size.Y);
        float top = (Measures.ScreenHeight - height) / 2, bottom = top + height;
        // The upper and lower edge of the picture must lie outside of the view. Within these limits the ground stays where it is.
        float y = Math.Clamp(Measures.BattleY * (1 - scale), MathF.Min(bottom - size.Y * scale, top), top);
        _background.Scale = new Vector2(scale / nearness);
        _background.Position = view + (new Vector2((Measures.ScreenWidth - size.X * scale) / 2, y) - s_Middle) / nearness;
    }

    [Listens(typeof(Screen), nameof(Screen.Resized))]
    void Fit() => SetupCamera(force: true);
}
