namespace Tyrmoria.Game;

/// <summary>An enemy that was not beaten and keeps its wounds after the fight. All numbers are in percent of its full health.</summary>
/// <param name="Lost">what it has lost in this fight</param>
sealed record EnemyLeft(float Left, float Lost, string Text);

/// <summary>The health bar of such an enemy, which also shows how much it has lost in this fight.</summary>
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
