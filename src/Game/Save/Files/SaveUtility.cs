namespace Kelvo.Save;

public static class SaveUtility
{
    /// <summary>The folder in which the save files lie. No other program is meant to touch it.</summary>
    public static string internalFilesPath => Device.files.folder;
}
