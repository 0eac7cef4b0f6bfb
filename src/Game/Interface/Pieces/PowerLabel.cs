using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>A team's power, in the colour of its chances: green wins nearly always, yellow may win or lose, red is too early.</summary>
public sealed class PowerLabel : BehaviourOn<Label>
{
    /// <summary>
    /// Shares of the enemies' power. A usual squad wins half of its fights when both are as strong ("arena --enemies"), and one mission of ten at 0.8:
    /// there its heroes suit the enemies better than others.
    /// </summary>
    const double Safe = 1.25, Bold = 0.8;

    const double SafeChance = 0.9, BoldChance = 0.3;

    [FromLayout] bool m_OnDark;

    Routine? m_Forecast;
    Action? m_Foresee;

    /// <param name="against">none: nobody to compare with</param>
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
    /// The player's power, and how his fight would end. It is tried out anew whenever the label comes back: the squad may be another one by then.
    /// </summary>
    /// <param name="enemies">their power</param>
    internal void Foresee(IMissionConfig mission, double enemies, Label outlook, Action<Outlook>? known = null)
    {
        m_Foresee = () =>
        {
            if (PlayerProfile.Instance.GetArmy(mission.ArmyType()) is { } army)
                Foresee(mission, army, army.GetPower(), enemies, outlook, FightForecast.StepsOnPages, known);
        };
        m_Foresee();
    }

    /// <summary>What was known of another squad is gone at once. In lessons the powers have to do.</summary>
    /// <param name="known">hears what becomes of the player as well</param>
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

    /// <summary>The player's chances will be known in a moment.</summary>
    /// <param name="outlook">says them in words: a higher power in red would look like a fault</param>
    public void ShowWithoutChance(double power, Label outlook)
    {
        Write(power);
        (outlook.Text, outlook.Tone) = (Localization.Get("outlook_unknown"), null);
    }

    /// <summary>
    /// The words have the colour of the chances. The number has it only while it says the same: the lower one in green would look like a fault.
    /// </summary>
    internal void ShowChance(Outlook outlook, Label words, double own, double enemies)
    {
        bool isSafe = outlook.Chance >= SafeChance, isBold = outlook.Chance >= BoldChance;
        (words.Text, words.Tone) = (outlook.Tell(outlook.Words), Tone(isSafe, isBold, m_OnDark));
        Home.Tone = (isSafe ? own >= enemies : isBold || own <= enemies) ? words.Tone : Plain;
    }

    /// <summary>What the powers alone say: hardly anybody would win it.</summary>
    internal static bool IsTooEarly(double power, double against) => power < Bold * against;

    /// <summary>How many times as strong as its enemies a team is, as far as that makes its victory more likely.</summary>
    internal static double Lead(double power, double against) => Math.Min(power / against, Safe);

    static string ToneOf(double power, double against, bool onDark) => Tone(power >= Safe * against, !IsTooEarly(power, against), onDark);

    static string Tone(bool isSafe, bool isBold, bool onDark) =>
        isSafe ? onDark ? "lime" : "green" : isBold ? onDark ? "yellow" : "amber" : onDark ? "rose" : "red";
}
