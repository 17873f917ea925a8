/*
 * Holds scene paths as constants and finds a path from a short name at run time. The lookup goes
 * by the files in the bundle folder whose names start with the shared prefix, not by the
 * constants, so a constant alone does not make a scene findable. Find checks the name against that
 * list, opens the bundle that BundleOf names and searches its assets. Nothing is cached: each read
 * of names lists the folder again.
 */
namespace Kelvo.Scene;

/// <summary>What the scenes are called.</summary>
public static class ScenePath
{
    public const string LOGO_LOGO = "Scene/InGame/Logo/Logo";
    public const string LANGUAGESELECT_LANGUAGESELECT = "Scene/InGame/LanguageSelect/LanguageSelect";
    public const string TITLE_TITLE = "Scene/InGame/Title/Title";
    public const string INTRO_INTRO = "Scene/InGame/Intro/Intro";
    public const string WORLDMAP_WORLDMAP = "Scene/InGame/Worldmap/Worldmap";
    public const string BATTLE_NORMAL_00 = "Scene/InGame/Battle/Normal_00";
    public const string CUSTOMMONSTER_CUSTOMMONSTER = "Scene/InGame/CustomMonster/CustomMonster";
    public const string CUSTOMTEAM_CUSTOMTEAM = "Scene/InGame/CustomTeam/CustomTeam";
    public const string BASECAMP_BASECAMP = "Scene/InGame/BaseCamp/BaseCamp";
    public const string DEBUG_DEBUGMENU = "Scene/Debug/DebugMenu";
    public const string CUSTOMCHARM_CUSTOMCHARM = "Scene/InGame/CustomCharm/CustomCharm";
    public const string CUSTOMSTONE_CUSTOMSTONE = "Scene/InGame/CustomStone/CustomStone";
    public const string FRIENDLYSHOP_FRIENDLYSHOP = "Scene/InGame/FriendlyShop/FriendlyShop";
    public const string ACHIEVEMENT_ACHIEVEMENT = "Scene/InGame/Achievement/Achievement";
    public const string OPTION_TANDORGUIDE = "Scene/InGame/Option/TandorGuide";
    public const string OPTION_OPTION = "Scene/InGame/Option/Option";
    public const string STAFFROLL_STAFFROLL = "Scene/InGame/StaffRoll/StaffRoll";
    public const string SPECIALTRAINING_SPECIALTRAINING = "Scene/InGame/SpecialTraining/SpecialTraining";
    public const string DEMO_DEMOLASTBOSSESCAPE = "Scene/InGame/Demo/DemoLastBossEscape";
    public const string PREVIOUSGAME_PREVIOUSGAME = "Scene/InGame/PreviousGame/PreviousGame";
    public const string OPTION_SP_DATABACKUP = "Scene/InGame/Option/SP_DataBackup";
    public const string PREVIOUSGAME_MIGRATIONBACKUP = "Scene/InGame/PreviousGame/MigrationBackup";
    public const string DEMO_DEMOENDING = "Scene/InGame/Demo/DemoEnding";
    public const string DEMO_DEMOEXTRAAPPEAR = "Scene/InGame/Demo/DemoExtraAppear";
    public const string SINCETOS_SINCETOS = "Scene/InGame/SinceTOS/SinceTOS";

    /// <summary>
    /// Both names and BundleOf rely on this prefix: one cuts it off, the other puts it on, so the
    /// bundle files must carry it too.
    /// </summary>
    private const string BUNDLE = "scenes_";

    /// <summary>What all scenes are called that the game has content for: the last word of their paths, in lower case.</summary>
    public static IEnumerable<string> names =>
        Directory.EnumerateFiles(Bundle.folder, $"{BUNDLE}*").Select(static file => Path.GetFileName(file)[BUNDLE.Length..]).Order();

    /// <summary>The path of a scene by its name, such as "worldmap"; none if there is no such scene.</summary>
    public static string? Find(string name)
    {
        // The list holds lower case, so "WorldMap" is checked as "worldmap". The check comes
        // first, so a bundle is opened only for a name that has a file. BundleOf accepts the bare
        // name because LastIndexOf gives -1 without a slash, and the cut then starts at 0.
        if (!names.Contains(name.ToLowerInvariant()) || Bundle.Open(BundleOf(name)) is not { } bundle)
            return null;
        // The slash makes the whole last word match: "map" does not find ".../Worldmap". The
        // result keeps the bundle's own spelling, or is null if no asset fits.
        var path = bundle.assetNames.FirstOrDefault(asset => asset.EndsWith($"/{name}", StringComparison.OrdinalIgnoreCase));
        bundle.Close(destroyLoaded: false);
        return path;
    }

    /// <summary>The bundle that holds a scene.</summary>
    public static string BundleOf(string path) => BUNDLE + path[(path.LastIndexOf('/') + 1)..].ToLowerInvariant();
}
