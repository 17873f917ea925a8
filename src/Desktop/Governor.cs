namespace Desktop;

using System.Diagnostics;
using Desktop.Drawing3D;
using Engine;
using Raylib_cs;

/// <summary>
/// Finds the finest look that this machine draws in time. It climbs once, in a short trial when the first place is drawn, still
/// behind the curtain; in play it only ever steps down, so that the picture never flips to and fro.
/// </summary>
internal sealed class Governor(SceneRenderer scene)
{
    private const double FRAME = 1000 / 60.0;

    /// <summary>Milliseconds that the scene may take: the game and its interface need the rest of the frame.</summary>
    private const double FITS = FRAME * .65;
    private const int TRIED_FRAMES = 6;

    /// <summary>Less than this is no place, only a stage in a menu.</summary>
    private const int TRIANGLES_OF_A_PLACE = 2000;

    /// <summary>So many frames, four seconds, are judged together.</summary>
    private const int JUDGED_FRAMES = 240;

    private readonly Stopwatch m_watch = new();
    private int m_level, m_late, m_frames, m_strikes, m_grace;
    private bool m_isTried;
    private double m_frameTime = FRAME;

    /// <summary>To be called when the scene has been drawn, with the real time since the last frame.</summary>
    public void Update(float seconds)
    {
        if (!m_isTried && scene.drawnTriangles >= TRIANGLES_OF_A_PLACE)
        {
            m_isTried = true;
            Climb();
        }
        else if (m_isTried)
        {
            Judge(seconds * 1000);
        }
    }

    private void Climb()
    {
        for (m_level = 0; m_level < Quality.all.Length; m_level++)
        {
            var time = Try(Quality.all[m_level]);
            if (time <= FITS)
                continue;
            if (m_level == 0 && time > FRAME)
                SlowDown();
            break;
        }
        m_level = Math.Max(0, m_level - 1);
        scene.quality = Quality.all[m_level];
        scene.Draw();
        Rest();
        Log.Info($"Look: {scene.quality.name}");
    }

    /// <summary>Milliseconds for a frame; the quick ones count, since something else may keep the machine busy while the game starts.</summary>
    private double Try(Quality quality)
    {
        scene.quality = quality;
        Draw(); // makes meshes and shaders
        var best = double.MaxValue;
        for (var i = 0; i < TRIED_FRAMES; i++)
        {
            m_watch.Restart();
            Draw();
            best = Math.Min(best, m_watch.Elapsed.TotalMilliseconds);
            if (i > 0 && best > FRAME * 2)
                break;
        }
        return best;
    }

    private unsafe void Draw()
    {
        scene.Forget(); // what fits while the camera moves always fits
        scene.Draw();
        Rlgl.DrawRenderBatchActive();
        Raylib.MemFree(Rlgl.ReadScreenPixels(1, 1)); // waits until all is drawn
    }

    private void Judge(double milliseconds)
    {
        // Whoever looks elsewhere has other programs at work, and some systems let a window behind others rest.
        if (GameLoop.isPaused)
        {
            Rest();
            return;
        }
        if (m_grace > 0)
        {
            m_grace--;
            return;
        }
        // Loading a scene takes a long frame or two; they say nothing about drawing.
        if (milliseconds > m_frameTime * 1.3 && milliseconds < m_frameTime * 10)
            m_late++;
        if (++m_frames < JUDGED_FRAMES)
            return;

        // Once very bad, or twice in a row rather bad.
        m_strikes = m_late < JUDGED_FRAMES / 5 ? 0 : m_strikes + (m_late > JUDGED_FRAMES / 2 ? 2 : 1);
        m_late = m_frames = 0;
        if (m_strikes < 2)
            return;
        Rest();
        if (m_level == 0)
        {
            SlowDown();
            return;
        }
        scene.quality = Quality.all[--m_level];
        Log.Info($"Too many late frames. Look: {scene.quality.name}");
    }

    /// <summary>A steady 30 frames a second look better than a restless 40.</summary>
    private void SlowDown()
    {
        if (m_frameTime > FRAME)
            return;
        m_frameTime = FRAME * 2;
        Raylib.SetTargetFPS(30);
        Log.Info("This machine is slow: 30 frames a second.");
    }

    private void Rest()
    {
        m_grace = 60;
        m_late = m_frames = m_strikes = 0;
    }
}
