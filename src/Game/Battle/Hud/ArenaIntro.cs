using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Shows the names of both players before their armies fight.</summary>
sealed class ArenaIntro : Behaviour
{
    const float VersusSeconds = 1.5f, FightSeconds = 1.833f;
    const float BandHeight = 132, SwordsSize = 130, DissolveSeconds = 0.7f, FadeSeconds = 0.2f;

    [FromLayout] Label PlayerOneText = null!;
    [FromLayout] Label PlayerTwoText = null!;
    [FromLayout] Widget BattleTextVs = null!;
    [FromLayout] Label BattleTextFight = null!;

    Sequence? m_Motion;
    GameTextEffects m_Letters = null!;
    GameTextFightDissolve m_Swords = null!;

    public void Hide()
    {
        m_Motion?.Kill();
        Object.SetActive(false);
    }

    protected override void OnCreated()
    {
        _ = new Drawn(Object, static (canvas, area, alpha) => FieldBand.Draw(canvas, new SKPoint(area.MidX, area.MidY), BandHeight, alpha))
        {
            SiblingIndex = 0
        };
        m_Letters = BattleTextFight.Add(new GameTextEffects(BattleTextFight) { DelayBetweenCharacters = 0.06f });
        Sprite swords = new("swords", BattleTextFight) { Drawing = "s_swords", Size = new Vector2(SwordsSize) };
        m_Swords = swords.Add(new GameTextFightDissolve(swords));
    }

    /// <param name="wait">seconds until the field can be seen</param>
    public void Play(string playerOne, string playerTwo, float wait)
    {
        Hide();
        ((Widget)Object).Alpha = 1;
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
                m_Letters.StartTextAnimation();
                // A progress of 0 is ignored, so the swords would stay dissolved from the last duel.
                m_Swords.DissolveProgress = 0.001f;
                // The swords stand over the middle of the word, whose place is known only after the layout.
                BattleTextFight.LayoutNow();
                ((Node)m_Swords.Object).Position = new Vector2(BattleTextFight.Size.X / 2, -SwordsSize / 2 - 14);
            })
            .AppendInterval(FightSeconds - DissolveSeconds)
            .Append(Tweens.To(DissolveSeconds, () => m_Swords.DissolveProgress, value => m_Swords.DissolveProgress = value, 1))
            .Join(((Widget)Object).FadeTo(0, FadeSeconds).After(DissolveSeconds - FadeSeconds))
            .AppendCallback(() => Object.SetActive(false))
            .OwnedBy(Object);
    }
}
