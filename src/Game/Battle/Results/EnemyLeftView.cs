namespace Tyrmoria.Game;

/// <summary>An enemy that keeps its wounds, after a fight that hasn't beaten it. All in percent of its health.</summary>
/// <param name="Lost">of that, in this fight</param>
sealed record EnemyLeft(float Left, float Lost, string Text);

/// <summary>Its bar, on which one sees what the fight has taken.</summary>
sealed class EnemyLeftView : BehaviourOn<Slate>
{
    [FromLayout] Label m_DamageDoneText = null!;
    [FromLayout] Label m_LeftText = null!;
    [FromLayout] CustomProgress m_ProgressBar = null!;
    [FromLayout] MarkerBar m_MarkerBar = null!;

    public void Show(EnemyLeft? enemy)
    {
        Home.SetActive(enemy is not null);
        if (enemy is null) return;
        m_DamageDoneText.Text = enemy.Text;
        m_LeftText.Text = BossLook.HealthLeft(100 - enemy.Left);
        m_ProgressBar.SetProgress(enemy.Left, 100, showText: false);
        m_ProgressBar.SetBackgroundWidth(enemy.Left + enemy.Lost, 100);
        m_MarkerBar.SetProgress(enemy.Left / 100);
    }
}
