namespace Tyrmoria.Core;

public enum DealsCategory { Daily, Weekly, Monthly }

/// <summary>The market, and the market of souls.</summary>
public enum MarketViewMode { Default = 0, Soul = 1, Count = 2 }
