using SkiaSharp;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Presents two players to each other before their armies meet.</summary>
sealed class PvpIntro : Behaviour
{
    const float VersusSeconds = 1.5f, FightSeconds = 1.833f;
    const float BandHeight = 132;

    [FromLayout] Label PlayerOneText = null!;
    [FromLayout] Label PlayerTwoText = null!;
    [FromLayout] Widget BattleTextVs = null!;
    [FromLayout] Widget BattleTextFight = null!;

    Sequence? m_Motion;

    public void Hide()
    {
        m_Motion?.Kill();
        Object.SetActive(false);
    }

    protected override void OnCreated() =>
        _ = new Drawn(Object, static (canvas, area, alpha) => FieldBand.Draw(canvas, new SKPoint(area.MidX, area.MidY), BandHeight, alpha)) { SiblingIndex = 0 };

    /// <param name="wait">seconds until the field can be seen</param>
    public void Play(string playerOne, string playerTwo, float wait)
    {
        Hide();
        PlayerOneText.Text = playerOne;
        PlayerTwoText.Text = playerTwo;
        BattleTextVs.SetActive(true);
        BattleTextFight.SetActive(false);
        m_Motion = new Sequence()
            .AppendInterval(wait)
            .AppendCallback(() => Object.SetActive(true))
            .AppendInterval(VersusSeconds)
            .AppendCallback(() =>
            {
                BattleTextVs.SetActive(false);
                BattleTextFight.SetActive(true);
            })
            .AppendInterval(FightSeconds)
            .AppendCallback(() => Object.SetActive(false))
            .OwnedBy(Object);
    }
}
