namespace Tyrmoria.Core;

public enum DealsCategory { Daily, Weekly, Monthly }
