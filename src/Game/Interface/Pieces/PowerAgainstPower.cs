namespace Tyrmoria.Game;

/// <summary>The player's power beside that of whoever awaits him.</summary>
public sealed class PowerAgainstPower : Behaviour
{
    [FromLayout] PowerLabel m_Own = null!;
    [FromLayout] PowerLabel m_Enemy = null!;

    public void Show(double own, double enemy)
    {
        m_Own.Show(own, enemy);
        m_Enemy.Show(enemy);
    }
}
