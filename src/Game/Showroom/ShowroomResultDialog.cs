namespace Tyrmoria.Game;

/// <summary>How a great moment looks: the end of a fight, a new level.</summary>
[ForBuilders]
public sealed class ShowroomResultDialog : BaseDialog;
