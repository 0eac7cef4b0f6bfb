namespace Tyrmoria.Game;

/// <summary>A team's power, in the colour of its chances: green is enough, yellow is bold, red is too early.</summary>
public sealed class PowerLabel : BehaviourOn<Label>
{
    const double Bold = 0.9;

    [FromLayout] bool m_OnDark;

    /// <param name="against">none: nobody to compare with</param>
    public void Show(double power, double? against = null)
    {
        Home.Text = UIHelper.FormatLongNumber((long)Math.Round(power));
        Home.Tone = against is { } other ? ToneOf(power, other, m_OnDark) : null;
    }

    /// <summary>The power of whoever awaits the player, in the colour of the player's chances.</summary>
    public void ShowEnemy(double power, double own)
    {
        Show(power);
        Home.Tone = ToneOf(own, power, m_OnDark);
    }

    static string ToneOf(double power, double against, bool onDark) =>
        power >= against ? onDark ? "lime" : "green" : power >= Bold * against ? onDark ? "yellow" : "amber" : onDark ? "rose" : "red";
}
