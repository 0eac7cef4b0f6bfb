using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// After this call the drawing library detects the instruction set of the CPU and draws
/// nearly twice as fast; without it, it uses only the instructions that every CPU has.
/// </summary>
static class WideInstructions
{
    [ModuleInitializer]
    [SuppressMessage("Usage", "CA2255", Justification = "It has to come before the first drawing, whoever makes it: window, tool, test or worker thread")]
    internal static void Use() => SKGraphics.Init();
}
