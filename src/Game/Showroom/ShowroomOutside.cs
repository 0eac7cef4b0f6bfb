using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>The tab that changes what happens beside the page: time, weather, and how things get from here to there.</summary>
public sealed class ShowroomOutside : Behaviour
{
    /// <summary>One for each line of the layout.</summary>
    static readonly Ease[] s_Eases = [Ease.Linear, Ease.InOutSine, Ease.OutQuint, Ease.InOutBack];

    /// <summary>Room at both ends for the one that swings past its goal, as a share of the way.</summary>
    const float Overshoot = 0.1f;

    [FromLayout] Chip[] m_Speeds = null!;
    [FromLayout] Icon[] m_Runners = null!;

    static ShowroomWorld? World => SceneObjects.Find<ShowroomWorld>();

    protected override void Start()
    {
        for (int i = 0; i < m_Runners.Length; i++)
        {
            Icon runner = m_Runners[i];
            Widget lane = (Widget)runner.Parent!;
            Tweens.To(1.6f, static () => 0, way => runner.Offset = new Vector2((Overshoot + way * (1 - 2 * Overshoot)) * (lane.Size.X - runner.Size.X), 0), 1)
                .WithEase(s_Eases[i % s_Eases.Length]).Endless().InRealTime().OwnedBy(runner);
        }
    }

    void OnClickSpeed(int speed)
    {
        GameTime.TimeScale = speed;
        for (int i = 0; i < m_Speeds.Length; i++) m_Speeds[i].Selected = i == speed;
    }

    void OnClickSnow(Toggle toggle) => World?.Weather.Snow(toggle.On);
    void OnClickThunder() => World?.Thunder();
    void OnClickShake() => World?.Shake("LargeExplosion");

    /// <summary>Nobody finds the way back to this tab while the world stands still.</summary>
    protected override void OnDisabled() => OnClickSpeed(1);
}
