namespace Tyrmoria.Engine;

/// <summary>How a control looks at this moment.</summary>
public enum ControlLook { Normal, Hover, Pressed, Selected, Disabled }

public enum CardLook { Plain, Ready, Chosen, Done, Locked }

public enum MissionLook { Locked, Open, Done }

/// <summary>Draws a control once; its picture is kept and shown again.</summary>
public delegate void KitDrawing(KitBrush brush, SkiaSharp.SKRect box, SkiaSharp.SKColor colour, int variant);
