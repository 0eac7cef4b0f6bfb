namespace Tyrmoria.Game;

/// <summary>The player's power beside that of whoever awaits him.</summary>
public sealed class PowerAgainstPower : Behaviour
{
    [FromLayout] PowerLabel m_Own = null!;
    [FromLayout] PowerLabel m_Enemy = null!;

    public void Show(double own, double enemy, int stages = 1)
    {
        m_Own.Show(own, enemy, stages);
        m_Enemy.Show(enemy);
    }
}
