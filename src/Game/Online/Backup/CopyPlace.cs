namespace Kelvo.Network;

using Server;
using static Kelvo.UI.GeneralDialogWindow;

/// <summary>What players are told of their copies: with a server inside the game they lie in a folder and have to be carried by hand.</summary>
internal static class CopyPlace
{
    private static readonly string s_home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);

    /// <param name="near">Has a place for the folder, or for the file if there is an ID.</param>
    /// <param name="distant">Has a place for the days that a game which has moved stays where it is.</param>
    public static string Tell(Words near, Words distant, string id = "")
    {
        if (Device.network?.server.folder is not { } folder)
            return distant.With(NetworkDefines.MigrationForbiddenDay, digits: 1);
        return near.With(Shorten(id == "" ? folder : Path.Combine(folder, GameServer.NameBackup(id))));
    }

    /// <summary>The same in a window. Folders need a large one.</summary>
    public static Flow Show(Words near, Words distant, string id) =>
        Dialog.Tell(Tell(near, distant, id), type: Device.network?.server.folder == null ? WindowType.OneButtonText : WindowType.OneButtonTextL);

    /// <summary>File managers know the player's own folder by this sign, too, except on Windows.</summary>
    public static string Shorten(string path) => !OperatingSystem.IsWindows() && s_home != "" && path.StartsWith(s_home + '/', StringComparison.Ordinal) ? "~" + path[s_home.Length..] : path;
}
