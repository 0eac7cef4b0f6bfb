namespace Tyrmoria.Game;

/// <summary>How a great moment looks: the end of a fight, a new level.</summary>
public sealed class ShowroomResultDialog : BaseDialog;
