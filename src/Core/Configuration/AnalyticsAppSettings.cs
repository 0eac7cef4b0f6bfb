namespace Tyrmoria.Core;

/// <summary>The id and the secret by which the analytics service knows this game on one platform.</summary>
public sealed record AnalyticsAppSettings(string? m_AppId, string? m_AppSecret);
