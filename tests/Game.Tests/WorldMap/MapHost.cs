namespace Kelvo.Tests.WorldMap;

/// <summary>The game on its map, with whatever the player has done so far.</summary>
public sealed class MapHost : IDisposable
{
    private readonly GameHost m_game;

    /// <param name="prepare">Changes the save before the map opens.</param>
    /// <param name="files">What the machine holds from earlier runs, together with its keys.</param>
    public MapHost(Action<SaveData>? prepare = null, IPrivateFiles? files = null, IKeyStore? keys = null)
    {
        m_game = new(files, keys);
        m_game.WaitForTitle();
        hub.titleLogoController.Destroy();
        prepare?.Invoke(hub.savedata);
        Open();
    }

    public static SaveData save => hub.savedata;
    public GameHost game => m_game;

    /// <summary>Goes to the map, also from the map.</summary>
    public void Open()
    {
        scenes.Next(ScenePath.WORLDMAP_WORLDMAP, FadeType.Alpha, AlphaFade.OUT_START_WHITE, AlphaFade.OUT_END_WHITE, 0.1f);
        m_game.WaitForScene(ScenePath.WORLDMAP_WORLDMAP);
    }

    /// <summary>Until the player can look around.</summary>
    public void WaitForPlayer() => m_game.Wait(static () => GameQuitManager.instance.isActive && WorldMapFieldManager.instance is { isEnabled: true, fieldStateType: WorldMapFieldManager.FieldStateType.Free }, "The free map");

    public void Dispose() => m_game.Dispose();
}
