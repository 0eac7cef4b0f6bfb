using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Tyrmoria.Engine;

/// <summary>Draws through OpenGL.</summary>
sealed unsafe class OpenGlSurface : WindowSurface
{
    const uint Rgba8 = 0x8058;
    const int StencilBits = 8;
    const uint RendererName = 0x1F01;

    /// <summary>Names of the renderers that emulate a graphics card on the CPU. Without them the CPU draws the game's frames in half the time.</summary>
    static readonly string[] s_Imitations = ["llvmpipe", "softpipe", "Software", "SwiftShader", "Basic Render"];

    /// <summary>Device files that belong to a graphics card: "dri" nearly everywhere, the others for cards and systems without it.</summary>
    static readonly string[] s_Cards = ["dri", "nvidia*", "dxg", "kgsl*", "mali*"];

    /// <summary>
    /// Whether there may be a graphics card. Without one Linux can only emulate it, and finding
    /// that out in the usual way takes half as long as everything else until the first picture.
    /// </summary>
    public static bool MayHaveCard
    {
        get
        {
            if (!OperatingSystem.IsLinux()) return true;
            try { return s_Cards.Any(static name => Directory.EnumerateFileSystemEntries("/dev", name).Any()); }
            catch (Exception reason) when (reason is IOException or UnauthorizedAccessException)
            {
                Log.Info($"Nobody may see whether there is a graphics card ({reason.Message})");
                return true;
            }
        }
    }

    readonly SDL_GLContextState* m_GlContext;
    readonly GRContext m_Context;
    GRBackendRenderTarget? m_Target;
    SKSurface? m_Surface;
    SKCanvas? m_Canvas;

    OpenGlSurface(SDL_Window* window, SDL_GLContextState* glContext, GRContext context) : base(window)
    {
        m_GlContext = glContext;
        m_Context = context;
        WaitsForScreen = SDL_GL_SetSwapInterval(1);
    }

    public override string Description => "OpenGL";
    public override bool WaitsForScreen { get; }

    /// <summary>Sets the buffers that are needed. Call it before the window is opened, because the window is created for them.</summary>
    public static void AskForBuffers()
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, StencilBits);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
    }

    /// <summary>null if this machine's OpenGL is missing, too old or not worth it.</summary>
    public static OpenGlSurface? Create(SDL_Window* window, bool allowImitation, out string why)
    {
        SDL_GLContextState* glContext = SDL_GL_CreateContext(window);
        why = SDL_GetError() ?? "";
        if (glContext is null) return null;
        string renderer = NameOfRenderer();
        if (!allowImitation && Array.Exists(s_Imitations, renderer.Contains))
        {
            SDL_GL_DestroyContext(glContext);
            why = $"it would be {renderer}";
            return null;
        }
        // Asking for an EGL function under another binding gives an address that crashes when called.
        using GRGlInterface? functions =
            GRGlInterface.Create(static name => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name));
        GRContext? context = functions is null ? null : GRContext.CreateGl(functions);
        if (context is not null) return new(window, glContext, context);
        why = "it is too old";
        SDL_GL_DestroyContext(glContext);
        return null;
    }

    static string NameOfRenderer()
    {
        delegate* unmanaged<uint, nint> getString = (delegate* unmanaged<uint, nint>)SDL_GL_GetProcAddress("glGetString");
        return getString is null ? "" : Marshal.PtrToStringUTF8(getString(RendererName)) ?? "";
    }

    public override void Show()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(Window, &width, &height);
        if (m_Target is null || m_Target.Width != width || m_Target.Height != height) Renew(width, height);
        Stage.Draw(m_Canvas!);
        m_Context.Flush();
        SDL_GL_SwapWindow(Window);
    }

    void Renew(int width, int height)
    {
        m_Surface?.Dispose();
        m_Target?.Dispose();
        m_Target = new(width, height, 0, StencilBits, new GRGlFramebufferInfo(0, Rgba8));
        m_Surface = SKSurface.Create(m_Context, m_Target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888)
            ?? throw new InvalidOperationException($"OpenGL gives no surface of {width} by {height} pixels");
        m_Canvas = m_Surface.Canvas;
    }

    public override void Dispose()
    {
        m_Surface?.Dispose();
        m_Target?.Dispose();
        m_Context.Dispose();
        SDL_GL_DestroyContext(m_GlContext);
    }
}
