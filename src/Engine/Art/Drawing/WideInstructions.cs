using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// Asked to look, the drawing library finds out what this processor can do, and draws nearly twice as fast; unasked, it uses
/// only what every processor has.
/// </summary>
static class WideInstructions
{
    [ModuleInitializer]
    [SuppressMessage("Usage", "CA2255", Justification = "It has to come before the first drawing, whoever makes it: window, tool, test or worker thread")]
    internal static void Use() => SKGraphics.Init();
}
