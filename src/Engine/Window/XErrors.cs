using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Tyrmoria.Engine;

/// <summary>
/// By its own habit X ends the program at the first refusal of its server: a broken graphics driver is one, and the game could draw without it.
/// </summary>
static unsafe partial class XErrors
{
    const string Library = "libX11.so.6";

    /// <summary>Before SDL starts: it puts a handler of its own in front, and hands on to this one.</summary>
    public static void Survive()
    {
        // Without the library there is no X to be refused by.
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

    /// <summary>As the system hands it over.</summary>
    [StructLayout(LayoutKind.Sequential)]
    struct XErrorEvent
    {
        public int Type;
        public nint Display;
        public nuint Resource, Serial;
        public byte Code, Request, Part;
    }
}
