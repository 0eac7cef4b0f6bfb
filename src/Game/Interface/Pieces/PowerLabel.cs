using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The power of a team, coloured by its chances: green wins nearly always, yellow may win or lose, red hardly ever wins.</summary>
public sealed class PowerLabel : BehaviourOn<Label>
{
    /// <summary>
    /// The team's power as a share of the enemies' power. With equal power, a usual squad wins half of its fights (measured
    /// by "arena --enemies"). At 0.8 it wins one mission of ten, where its heroes happen to suit the enemies.
    /// </summary>
    const double Safe = 1.25, Bold = 0.8;

    const double SafeChance = 0.9, BoldChance = 0.3;

    [FromLayout] bool m_OnDark;

    Routine? m_Forecast;
    Action? m_Foresee;

    /// <param name="against">the power to compare with; null leaves the number without a colour</param>
    public void Show(double power, double? against = null)
    {
        m_Forecast?.Stop();
        m_Foresee = null;
        Write(power, against);
    }

    void Write(double power, double? against = null)
    {
        Home.Text = UIHelper.FormatPower(power);
        Home.Tone = against is { } other ? ToneOf(power, other, m_OnDark) : Plain;
    }

    string? Plain => m_OnDark ? "white" : null;

    /// <summary>
    /// Shows the player's power and predicts how the fight would end. The forecast runs again whenever the label is enabled again, because the squad may
    /// have changed.
    /// </summary>
    /// <param name="enemies">the enemies' power</param>
    internal void Foresee(IMissionConfig mission, double enemies, Label outlook, Action<Outlook>? known = null)
    {
        m_Foresee = () =>
        {
            if (PlayerProfile.Instance.GetArmy(mission.ArmyType()) is { } army)
                Foresee(mission, army, army.GetPower(), enemies, outlook, FightForecast.StepsOnPages, known);
        };
        m_Foresee();
    }

    /// <summary>Clears the forecast of the previous squad at once. During lessons there is no forecast, so only the powers are compared.</summary>
    /// <param name="known">called with each result of the forecast</param>
    internal void Foresee(IMissionConfig mission, PlayerArmyInfo army, double own, double enemies, Label outlook,
        int stepsEachFrame = FightForecast.StepsEachFrame, Action<Outlook>? known = null)
    {
        m_Forecast?.Stop();
        outlook.SetActive(FightForecast.IsAutoKnown);
        if (FightForecast.IsAutoKnown)
        {
            ShowWithoutChance(own, outlook);
            m_Forecast = StartRoutine(FightForecast.Run(mission, army.m_Squads, result =>
            {
                ShowChance(result, outlook, own, enemies);
                known?.Invoke(result);
            }, stepsEachFrame));
        }
        else Write(own, enemies);
    }

    protected override void OnEnabled() => m_Foresee?.Invoke();

    /// <summary>Shows the power while the player's chances are still being worked out.</summary>
    /// <param name="outlook">tells the chances in words, because a higher power in red would look like a mistake</param>
    public void ShowWithoutChance(double power, Label outlook)
    {
        Write(power);
        (outlook.Text, outlook.Tone) = (Localization.Get("outlook_unknown"), null);
    }

    /// <summary>
    /// Colours the words by the chances. The number gets that colour only if the powers suggest the same: the lower power in green would look like a mistake.
    /// </summary>
    internal void ShowChance(Outlook outlook, Label words, double own, double enemies)
    {
        bool isSafe = outlook.Chance >= SafeChance, isBold = outlook.Chance >= BoldChance;
        (words.Text, words.Tone) = (outlook.Tell(outlook.Words), Tone(isSafe, isBold, m_OnDark));
        Home.Tone = (isSafe ? own >= enemies : isBold || own <= enemies) ? words.Tone : Plain;
    }

    /// <summary>Whether hardly any squad would win, judged by the powers alone.</summary>
    internal static bool IsTooEarly(double power, double against) => power < Bold * against;

    /// <summary>The team's power as a multiple of its enemies' power, clamped where more power hardly improves the chances.</summary>
    internal static double Lead(double power, double against) => Math.Min(power / against, Safe);

    static string ToneOf(double power, double against, bool onDark) => Tone(power >= Safe * against, !IsTooEarly(power, against), onDark);

    static string Tone(bool isSafe, bool isBold, bool onDark) =>
        isSafe ? onDark ? "lime" : "green" : isBold ? onDark ? "yellow" : "amber" : onDark ? "rose" : "red";
}
