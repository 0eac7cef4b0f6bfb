namespace Tyrmoria.Core;

/// <summary>What the analytics service knows this game by, on one platform.</summary>
public sealed record AnalyticsAppSettings(string? m_AppId, string? m_AppSecret);
