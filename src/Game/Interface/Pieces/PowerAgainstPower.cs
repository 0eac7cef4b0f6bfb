using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The player's power beside that of the next enemies.</summary>
public sealed class PowerAgainstPower : Behaviour
{
    [FromLayout] PowerLabel m_Own = null!;
    [FromLayout] PowerLabel m_Enemy = null!;

    public void Show(double own, double enemy)
    {
        m_Own.Show(own, enemy);
        m_Enemy.Show(enemy);
    }

    /// <summary>Also shows the chances, in the same colour and words as the line-up before the fight.</summary>
    internal void Foresee(IMissionConfig mission, double enemy, Label outlook, Action<Outlook>? known = null)
    {
        m_Own.Foresee(mission, enemy, outlook, known);
        m_Enemy.Show(enemy);
    }
}
