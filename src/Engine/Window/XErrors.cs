using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tyrmoria.Engine;

/// <summary>
/// Keeps the program running after an error of the X server. By default the X library ends the program at the
/// first error, even if only the graphics driver is broken, without which the game could still draw.
/// </summary>
static unsafe partial class XErrors
{
    const string Library = "libX11.so.6";

    /// <summary>Call this before SDL starts: SDL puts an error handler of its own in front, which passes errors on to this one.</summary>
    public static void Survive()
    {
        // Without the library there is no X server that could report errors.
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad(Library, out _)) SetErrorHandler(&GoOn);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int GoOn(nint display, XErrorEvent* refusal)
    {
        Log.Warning($"X refuses a request: error {refusal->Code} of {refusal->Request}.{refusal->Part}");
        return 0;
    }

    [LibraryImport(Library, EntryPoint = "XSetErrorHandler")]
    private static partial nint SetErrorHandler(delegate* unmanaged[Cdecl]<nint, XErrorEvent*, int> handler);

    /// <summary>The error as the X library passes it.</summary>
    [StructLayout(LayoutKind.Sequential)]
    struct XErrorEvent
    {
        public int Type;
        public nint Display;
        public nuint Resource, Serial;
        public byte Code, Request, Part;
    }
}
