using SkiaSharp;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Draws the areas of all impacts whose id begins with a given word, long enough to be looked at.</summary>
static class AbilityDebug
{
    public static string? m_TargetAbilityId;
    public static float m_DrawDuration = 1;
    public static SKColor m_DrawColor = SKColors.White;

    static bool IsMeant(string impactId) => !string.IsNullOrEmpty(m_TargetAbilityId) && impactId.StartsWith(m_TargetAbilityId, StringComparison.Ordinal);

    public static void DrawCone(string impactId, Vector3D origin, float radius, Vector3D conePointA, Vector3D conePointB)
    {
        if (!IsMeant(impactId)) return;
        DebugLines.Circle(origin, radius, m_DrawColor, m_DrawDuration);
        DebugLines.Line(origin, conePointA, m_DrawColor, m_DrawDuration);
        DebugLines.Line(origin, conePointB, m_DrawColor, m_DrawDuration);
    }

    public static void DrawCircle(string impactId, Vector3D origin, float radius)
    {
        if (IsMeant(impactId)) DebugLines.Circle(origin, radius, m_DrawColor, m_DrawDuration);
    }

    /// <param name="rect">extends by half of its height above and below its top</param>
    public static void DrawRect(string impactId, float rotation, SKRect rect, Vector3D rectOrigin)
    {
        if (!IsMeant(impactId)) return;
        float low = rect.Top - rect.Height / 2, high = rect.Top + rect.Height / 2;
        DebugLines.Outline([Corner(rect.Left, low), Corner(rect.Right, low), Corner(rect.Right, high), Corner(rect.Left, high)], m_DrawColor, m_DrawDuration);

        Vector3D Corner(float x, float z) => rectOrigin + DebugLines.Turned(x, z, rotation);
    }
}
