namespace Tyrmoria.Engine;

/// <summary>How a control looks at this moment.</summary>
public enum ControlLook { Normal, Hover, Pressed, Selected, Disabled }

public enum CardLook { Plain, Ready, Chosen, Done, Locked }

public enum MissionLook { Locked, Open, Done }
