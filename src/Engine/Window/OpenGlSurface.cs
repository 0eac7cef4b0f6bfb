using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Tyrmoria.Engine;

/// <summary>Draws through OpenGL.</summary>
sealed unsafe class OpenGlSurface : WindowSurface
{
    const uint Rgba8 = 0x8058;
    const int StencilBits = 8;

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

    /// <summary>Before the window is opened: it is made for these.</summary>
    public static void AskForBuffers()
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, StencilBits);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
    }

    /// <summary>None when this machine's OpenGL is missing or too old.</summary>
    public static OpenGlSurface? Create(SDL_Window* window)
    {
        SDL_GLContextState* glContext = SDL_GL_CreateContext(window);
        if (glContext is null) return null;
        // Asking for an EGL function under another binding gives an address that crashes when called.
        using GRGlInterface? functions = GRGlInterface.Create(static name => name.StartsWith("egl", StringComparison.Ordinal) ? 0 : SDL_GL_GetProcAddress(name));
        GRContext? context = functions is null ? null : GRContext.CreateGl(functions);
        if (context is not null) return new(window, glContext, context);
        SDL_GL_DestroyContext(glContext);
        return null;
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
