namespace Desktop;

using System.Runtime.InteropServices;
using System.Security.Cryptography;
using Desktop.Drawing2D;
using Desktop.Drawing3D;
using Desktop.Platform;
using Desktop.Sound;
using Desktop.Window;
using Engine;
using Engine.Platform;
using Engine.Sound;
using Kelvo;
using Kelvo.Fade;
using Kelvo.Logo;
using Raylib_cs;

/// <summary>Plays the game in a window, frame by frame, until somebody ends it.</summary>
internal sealed class Player(Options options)
{
    /// <summary>What a frame counts for when nothing follows the clock.</summary>
    private const float REHEARSED_DELTA = 1f / 60;

    /// <summary>How often it looks whether the player has tried to start the game again.</summary>
    private const int FRAMES_BETWEEN_CALLS = 10;

    /// <summary>In a frame.</summary>
    private const int MOST_LOADING_STEPS = 6;

    private readonly DrawList m_list = new();

    /// <summary>The exit code of the program.</summary>
    public int Run()
    {
        var home = options.dataFolder ?? DesktopDevice.defaultHome;
        AppDomain.CurrentDomain.UnhandledException += (_, fault) =>
        {
            Log.Error($"The game has stopped: {fault.ExceptionObject}");
            SystemMessage.Show($"Pipkin Isle {Device.info.build} has stopped. What happened stands in {Path.Combine(home, LogFile.NAME)}.");
        };
        using var hold = FolderHold.TryTake(home);
        if (hold == null)
        {
            Console.Error.WriteLine("Pipkin Isle is open already: its window comes to the front. Two at once would overwrite each other's save.");
            return 1;
        }
        using var log = LogFile.TryOpen(home);
        Log.Info($"Pipkin Isle {Device.info.build}, {TimeProvider.System.GetLocalNow():yyyy-MM-dd HH:mm}, {RuntimeInformation.OSDescription} {RuntimeInformation.OSArchitecture}");
        try
        {
            Play(hold);
            return 0;
        }
        catch (Exception error) when (error is DllNotFoundException or FileNotFoundException or InvalidDataException)
        {
            Log.Error(error, "The game cannot go on");
            SystemMessage.Show(error.Message.Contains("GLIBC_") // the version that the window library looks for in vain
                ? "This Linux is too old for the game, which needs glibc 2.35 or newer, as in Ubuntu 22.04 and Debian 12."
                : "Files of the game are missing or damaged. Unpack the whole download again.");
            return 1;
        }
    }

    /// <exception cref="InvalidDataException">Files of the game are missing or damaged.</exception>
    private void Play(FolderHold hold)
    {
        using var window = new GameWindow("Pipkin Isle", options.width, options.height, options.isFullScreen, options.isRehearsed, options.fitsScreen);
        Kelvo.Battle.Damage.Hit.isLogged = options.logsHits;
        if (options.logsEvents)
            DeploygateManager.Initialize();
        using var speaker = options.isSilent ? null : new SpeakerSearch();
        if (!options.isRehearsed) // those that are show the same each time
            Rng.Seed(RandomNumberGenerator.GetInt32(int.MaxValue));
        Picture.areShown = true;
        DesktopDevice.Install(options.dataFolder, options.server, Raylib.GetMonitorHeight(Raylib.GetCurrentMonitor()));
        if (Bundle.Open("textures_window")?.Load<Picture>("Icon") is { } icon)
            window.SetIcon(icon);

        // Asked to end from outside, the game still says goodbye to its scenes first.
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        // Whoever closes the terminal from which it was started goes on playing.
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, static signal => signal.Cancel = true);

        ResourceManager.CheckBundles();
        GameStart.Begin(options.scene, options.scene == null ? null : PreparedSave.Furnish);
        ShowFrames(window, speaker, hold);

        GameLoop.EndApplication();
        hold.Dispose(); // all is stored: if a driver keeps the program from ending, the next one starts all the same
        (Device.notifications as IDisposable)?.Dispose();
        GameLoop.End(); // while there is still a window, and something to hear it on
        if (GameStart.hasFailed || BundleFile.hasFoundDamage)
            throw new InvalidDataException("The lines above say what is missing or damaged.");
    }

    /// <summary>One after another, until somebody ends the game.</summary>
    private void ShowFrames(GameWindow window, SpeakerSearch? speaker, FolderHold hold)
    {
        var input = new PlayerInput();
        var typing = new TypingLine();
        var scene = new SceneRenderer { quality = options.quality };
        var governor = options.isRehearsed ? null : new Governor(scene);
        var canvas = new CanvasRenderer(texture => scene.TextureOf((RenderTexture)texture));
        for (var frame = 1; !window.isClosed && !GameLoop.isQuitting && !BundleFile.hasFoundDamage && !(frame > options.frames); frame++)
        {
            window.Update();
            speaker?.Update();
            if (frame % FRAMES_BETWEEN_CALLS == 0 && hold.AnswerCall())
                GameWindow.ComeToFront();
            input.Update();
            typing.Update();
            Rehearse(frame);
            Step(options.isRehearsed ? REHEARSED_DELTA : window.delta);
            GameWindow.ShowPointer(!Kelvo.Input.InputManager.isExistAndActive); // then the game shows a hand

            Raylib.BeginDrawing();
            if (!window.isMinimized)
            {
                Raylib.ClearBackground(Raylib_cs.Color.Black);
                if (isLoading)
                    scene.Prepare();
                scene.Draw();
                governor?.Update(window.delta);
                CanvasSystem.Draw(m_list);
                canvas.Draw(m_list);
            }
            foreach (var shot in options.shots)
                if (frame == (shot.frame ?? options.frames ?? 1))
                    window.Save(shot.file);
            Raylib.EndDrawing();
        }
    }

    private static bool isLoading => FadeManager.instance is not { } fade || LogoManager.instance.IsAlive() || fade.isCovered;

    private static void End(PosixSignalContext signal)
    {
        signal.Cancel = true;
        GameLoop.Quit();
    }

    private void Step(float seconds)
    {
        if (options.isRehearsed)
            Background.WaitForAll();
        else
            Time.clock = TimeProvider.System.GetLocalNow();
        (Device.notifications as SystemNotifications)?.Update();
        GameLoop.Step(seconds);
        // Loading takes many small steps. Where there is nothing to see they need not wait for the screen each time.
        for (var step = 1; step < MOST_LOADING_STEPS && !options.isRehearsed && isLoading; step++)
            GameLoop.Step(0);
    }

    /// <summary>Taps where the command line said so.</summary>
    private void Rehearse(int frame)
    {
        foreach (var tap in options.taps)
        {
            if (frame == tap.frame)
            {
                Input.feed.MovePointer(tap.position);
                Input.feed.PressPointer();
            }
            else if (frame == tap.frame + 3)
            {
                Input.feed.ReleasePointer();
            }
        }
    }
}
