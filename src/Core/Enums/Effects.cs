namespace Tyrmoria.Core;

/// <summary>Where a visual effect is placed.</summary>
public enum VFxType { Ground, Unit, GroundCenter }

public enum VFxKind { Simple, Compound, Ability }

/// <summary>Where it is drawn, seen from the unit.</summary>
public enum VFxLayer { Front, Back, Middle }
