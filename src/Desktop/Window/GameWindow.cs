namespace Desktop.Window;

using Engine;
using Raylib_cs;

/// <summary>The one window of the game.</summary>
internal sealed class GameWindow : IDisposable
{
    private const int FRAMES_PER_SECOND = 60;

    /// <param name="fitsScreen">The size is only a wish.</param>
    public GameWindow(string title, int width, int height, bool isFullScreen, bool isRehearsed, bool fitsScreen = false)
    {
        NativeMemory.Keep();
        // Elsewhere a window is measured in pixels anyway, and this flag would only have it lose its size after full screen.
        var density = OperatingSystem.IsMacOS() ? ConfigFlags.HighDpiWindow : 0;
        // Minimised the library would stop the whole program: no notice would come, no second start bring the window back, no system end it.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | density | (isRehearsed ? 0 : ConfigFlags.VSyncHint));
        OpeningCheck.Listen();
        Raylib.InitWindow(width, height, title);
        OpeningCheck.Stop();
        ScreenLoss.Watch();
        Raylib.SetExitKey(KeyboardKey.Null); // Escape asks whether to quit, or goes back
        Raylib.SetWindowMinSize(640, 360);
        Raylib.SetTargetFPS(isRehearsed ? 0 : FRAMES_PER_SECOND);
        if (!isRehearsed && fitsScreen)
            FitToScreen(width, height);
        if (isFullScreen)
            ToggleFullScreen();
        FollowSize();
    }

    /// <summary>The player has closed the window.</summary>
    public bool isClosed => Raylib.WindowShouldClose();

    /// <summary>Nobody can see anything of it.</summary>
    public bool isMinimized => Raylib.IsWindowMinimized();

    /// <summary>Seconds since the last frame.</summary>
    public float delta => Raylib.GetFrameTime();

    /// <summary>To be called at the start of each frame. The player may change the window at any time.</summary>
    public void Update()
    {
        FollowSize();
        SilenceCaptureKey();
        LetOthersInFront();
    }

    /// <summary>That of the system.</summary>
    public static void ShowPointer(bool isShown)
    {
        if (isShown != Raylib.IsCursorHidden())
            return;
        if (isShown)
            Raylib.ShowCursor();
        else
            Raylib.HideCursor();
    }

    public static void ComeToFront()
    {
        if (Raylib.IsWindowMinimized())
            Raylib.RestoreWindow();
        Raylib.SetWindowFocused();
    }

    /// <summary>What the system shows for the window. The picture's pixels have to be there still.</summary>
    public unsafe void SetIcon(Picture picture)
    {
        // The system wants colours that are not multiplied with their alpha.
        var pixels = (byte[])picture.pixels.Clone();
        for (var i = 0; i < pixels.Length; i += 4)
            for (var part = 0; part < 3 && pixels[i + 3] > 0; part++)
                pixels[i + part] = (byte)Math.Min(255, pixels[i + part] * 255 / pixels[i + 3]);
        fixed (byte* data = pixels)
            Raylib.SetWindowIcon(new() { Data = data, Width = picture.width, Height = picture.height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 });
    }

    /// <summary>Writes what has been drawn so far in this frame.</summary>
    public void Save(string file)
    {
        Rlgl.DrawRenderBatchActive();
        var image = Raylib.LoadImageFromScreen();
        if (!Raylib.ExportImage(image, file))
            Log.Error($"The picture {file} could not be written. Does its folder exist, and does the name end in .png?");
        Raylib.UnloadImage(image);
    }

    public void Dispose() => Raylib.CloseWindow();

    // A window without frame over the whole screen: other programs stay a key press away, and the screen keeps its resolution.
    public static void ToggleFullScreen()
    {
        Raylib.ToggleBorderlessWindowed();
        LetOthersInFront();
    }

    /// <summary>
    /// Over the whole screen the library puts the window above all others, also above what Alt+Tab leads to. Only some desktops of
    /// Linux need that, to cover their bars, and only while the player is here.
    /// </summary>
    private static void LetOthersInFront()
    {
        var isAbove = OperatingSystem.IsLinux() && Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode) && Raylib.IsWindowFocused();
        if (isAbove == Raylib.IsWindowState(ConfigFlags.TopmostWindow))
            return;
        if (isAbove)
            Raylib.SetWindowState(ConfigFlags.TopmostWindow);
        else
            Raylib.ClearWindowState(ConfigFlags.TopmostWindow);
    }

    /// <summary>On a screen with small pixels the window takes more of them, as the player's other programs do; on a small one it leaves no button outside.</summary>
    private static void FitToScreen(int width, int height)
    {
        var monitor = Raylib.GetCurrentMonitor();
        var (screenWidth, screenHeight) = (Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor));
        // macOS measures window and screen alike in points, whatever their pixels.
        var density = OperatingSystem.IsMacOS() ? 1 : Math.Max(1, Raylib.GetWindowScaleDPI().X);
        // Title and task bar need room, too.
        var scale = Math.Min(density, .85f * Math.Min((float)screenWidth / width, (float)screenHeight / height));
        if (scale is 1 or <= 0)
            return;
        var fitting = (width: (int)(width * scale), height: (int)(height * scale));
        Raylib.SetWindowSize(fitting.width, fitting.height);
        var corner = Raylib.GetMonitorPosition(monitor); // the first one need not be where places are counted from
        Raylib.SetWindowPosition((int)corner.X + (screenWidth - fitting.width) / 2, (int)corner.Y + (screenHeight - fitting.height) / 2);
    }

    /// <summary>
    /// With F12 the library leaves pictures in the current folder, and with Ctrl it films until the memory is full. It does so when the key
    /// goes down: let it believe that it is down all the time.
    /// </summary>
    private static unsafe void SilenceCaptureKey()
    {
        const int KEY_DOWN = 2;
        var down = new AutomationEvent { Type = KEY_DOWN };
        down.Params[0] = (int)KeyboardKey.F12;
        Raylib.PlayAutomationEvent(down);
    }

    private static void FollowSize() => Screen.Resize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
}
