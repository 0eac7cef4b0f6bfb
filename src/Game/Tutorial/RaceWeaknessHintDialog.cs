namespace Tyrmoria.Game;

/// <summary>Shows which race deals more damage to which other race.</summary>
[ScreenName("RaceWeaknessHint")]
public sealed class RaceWeaknessHintDialog : BaseDialog;
