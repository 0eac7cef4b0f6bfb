/*
 * Builds a full battlefield in an offscreen host and brings it to a steady state, ready to be
 * measured. The constructor sets up camera, backdrop, figures with particles and fading texts
 * under one node, then runs frames until no picture is left to load. Whoever creates it must
 * dispose of it, since the frame loop is shared.
 */
using System.Numerics;
using SkiaSharp;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Benchmarks;

/// <summary>As much as the fullest battle shows: a battlefield, 18 moving figures, 300 glowing particles and 60 texts.</summary>
sealed class CrowdedField : IDisposable
{
    const int Figures = 18, Texts = 60;

    readonly OffscreenHost m_Host = new();

    public CrowdedField()
    {
        Node world = new("world");
        world.Add(new Camera { Unit = Measures.BattleUnitX, OrthographicSize = 5, Position = new(Measures.ScreenWidth / 2 / Measures.BattleUnitX, -5) });
        BackdropNode backdrop = new("field", world);
        string[] names = ArtLibrary.Shared.FigureNames;
        // Three rows of six: figure 7 stands in column 1 of row 1, at x = -3.6 and y = 0.
        for (int i = 0; i < Figures; i++)
        {
            (float x, float y) = Measures.OnBattlePicture(i % 6 * 2.4f - 6, i / 6 * 2 - 2);
            FigureNode figure = new(ArtLibrary.Shared.NewFigure(names[i * 3 % names.Length]), world)
            {
                Position = new(x, y), Scale = new(Measures.FigureScale), SortingOrder = (int)y
            };
            figure.Figure.Play(i % 2 == 0 ? "walking" : "idle", loop: true);
            // 17 particles a second that live for one second keep about 17 alive, below the limit
            // of 20; 18 figures make some 300.
            _ = new ParticleSystem(new ParticleSettings
            {
                Rate = 17, Loops = true, Lifetime = 1, Most = 20, Glows = true, Pull = new(0, -60), Colours = [SKColors.Orange, SKColors.Red.WithAlpha(0)]
            }, parent: figure);
        }
        for (int i = 0; i < Texts; i++)
        {
            Label text = new(parent: world)
            {
                Text = $"-{i * 37}", Style = "button", Position = new(100 + i % 12 * 95, 300 + i / 12 * 70), SortingOrder = 10_000
            };
            // The endless fading keeps the texts changing, so they do not come to rest.
            text.FadeTo(0.4f, 0.7f).Endless();
        }
        // Bitmaps are made beside the game; the figures are measured when they are all there.
        m_Host.Run(1);
        Drawn();
        // Drawing can itself ask for further pictures, so the stage is recorded once more and the
        // count checked again before the wait ends.
        m_Host.RunUntil(() => backdrop.IsReady && ArtLibrary.Shared.PreloadsLeft == 0 && Drawn(), longest: 3600);
        m_Host.Run(2);
    }

    static bool Drawn()
    {
        using SKPicture picture = Stage.Record();
        return ArtLibrary.Shared.PreloadsLeft == 0;
    }

    public void Dispose()
    {
        // The loop is static and would carry this field's state into the next measurement.
        FrameLoop.Reset();
        m_Host.Dispose();
    }
}
