namespace Kelvo.Save;

public static class Constants
{
    public const int FILE_SIZE = 524288;
    public const string MOUNT_NAME = "save";
    public const string FILE_NAME = "user";
    public const string FILE_NAME_MIRROR = "user_";
    public const string FILE_NAME_BACKUP = "user_backup";
    public const string FILE_NAME_RESERVE = "user_reserve";

    /// <summary>Names the key that a save asks for; the key itself lies in the key store.</summary>
    public const string SAVEDATA_ENCRYPT_KEY = "Qe4bTn9RvYa2KcHs";
}
