namespace Kelvo.Save;

/// <summary>Versions of the save format.</summary>
public static class Version
{
    public const int Version_Develop_171108 = 0;
    public const int Newest = 0;

    public static bool ShoudChangeVersion(int saveVersion) => saveVersion < Newest;
}
