namespace Tyrmoria.Game;

/// <summary>Which people hits which one harder.</summary>
[ScreenName("RaceWeaknessHint")]
public sealed class RaceWeaknessHintDialog : BaseDialog;
