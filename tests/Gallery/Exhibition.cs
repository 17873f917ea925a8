/*
 * Starts the game once and then shows one page after another on a wall in front of it. The
 * constructor brings the game to its title; Show clears the last page, builds the next through the
 * pages table and lets it settle. Time passes only when m_frame is called, which Run does for a
 * fixed number of frames and Wait until a condition holds. Pages use Place, Print and Paint for
 * pieces on the wall, and Hang for those that stand elsewhere.
 */
namespace Gallery;

using Desktop;

/// <summary>The running game, with a wall in front of it on which its pieces hang.</summary>
internal sealed class Exhibition
{
    /// <summary>
    /// Pieces with a canvas of their own need a higher order to be seen; the pages use 700.
    /// </summary>
    private const int WALL_ORDER = 600;

    private readonly Action<Action?> m_frame;
    /// <summary>
    /// What the next Show destroys. Pieces placed on the wall needn't be listed, as they go with
    /// it.
    /// </summary>
    private readonly List<SceneObject> m_shown = [];

    /// <summary>
    /// Maps the name of a page to what builds it. Several names share one builder with other
    /// arguments, such as "levels" and "evolution", which show the same growth after 0.2 and 12
    /// seconds.
    /// </summary>
    public static readonly Dictionary<string, Action<Exhibition>> pages = new()
    {
        ["parts"] = Pages.Parts,
        ["signs"] = Pages.Signs,
        ["logos"] = Pages.Logos,
        ["fades"] = Pages.Fades,
        ["dialogs"] = Pages.Dialogs,
        ["pictures"] = Pages.Pictures,
        ["shop"] = Pages.Shop,
        ["support"] = Pages.Support,
        ["gifts"] = Pages.Gifts,
        ["guide"] = Pages.Guide,
        ["lists"] = Pages.Lists,
        ["camp"] = static show => Pages.Hud(show, CommonUIManager.SceneTitleType.BaseCamp),
        ["map"] = static show => Pages.Hud(show, CommonUIManager.SceneTitleType.WorldMap),
        ["busy"] = Pages.Busy,
        ["menu"] = Pages.Menu,
        ["basecamp"] = static show => Pages.Visit(show, ScenePath.BASECAMP_BASECAMP),
        ["worldmap"] = static show => Pages.Visit(show, ScenePath.WORLDMAP_WORLDMAP),
        ["languages"] = static show => Pages.Visit(show, ScenePath.LANGUAGESELECT_LANGUAGESELECT),
        ["options"] = static show => Pages.Visit(show, ScenePath.OPTION_OPTION),
        ["backup"] = static show => Pages.Visit(show, ScenePath.OPTION_SP_DATABACKUP),
        ["backupagain"] = Pages.BackupAgain,
        ["transfer"] = static show => Pages.Visit(show, ScenePath.PREVIOUSGAME_MIGRATIONBACKUP),
        ["edit"] = static show => CreaturePages.Visit(show, ScenePath.CUSTOMTEAM_CUSTOMTEAM),
        ["firstteam"] = CreaturePages.Learn,
        ["carry"] = CreaturePages.Carry,
        ["training"] = static show => CreaturePages.Train(show, SpecialTrainingManager.TabID.LevelUp),
        ["sparring"] = static show => CreaturePages.Spar(show, 0.4f),
        ["ideas"] = static show => CreaturePages.Train(show, SpecialTrainingManager.TabID.SkillFlash),
        ["board"] = CreaturePages.Board,
        ["skills"] = CreaturePages.Skills,
        ["team"] = CreaturePages.Team,
        ["levels"] = static show => CreaturePages.Growth(show, 0.2f),
        ["evolution"] = static show => CreaturePages.Growth(show, 12),
    };

    /// <param name="frame">Lets the game go on for a frame.</param>
    /// <param name="isLifeSize">Windows are as large as players see them, even if they cover each other.</param>
    public Exhibition(Action<Action?> frame, bool isLifeSize)
    {
        (m_frame, this.isLifeSize) = (frame, isLifeSize);
        // Language and network are set before Begin, so the game finds them when it starts.
        Device.info = Device.info with { language = SystemLanguage.English };
        // A new temporary directory for each run keeps the files of earlier runs out of this one.
        Device.network = GameServers.Inside(Path.Combine(Directory.CreateTempSubdirectory().FullName, "Documents", "Pipkin Isle"));
        GameStart.Begin(prepareSave: PreparedSave.Fill);
        // FillTeam needs the save and the data of the game, so the title has to be loaded and the
        // scene change over.
        Wait(static () => Scenes.Find(ScenePath.TITLE_TITLE) is { isLoaded: true } && scenes is { isSceneChangeRunning: false }, "The title");
        FillTeam();
    }

    private static void FillTeam()
    {
        var team = save.battleData.selectFormationData.memberDatas;
        MonsterNo[] friends = [(MonsterNo)7, (MonsterNo)25];
        // Fills places 1 and 2 and leaves place 0 as the save has it. Add returns the storage
        // index by which the team refers to the friend; if none can be created, the place stays as
        // it was.
        for (var i = 0; i < friends.Length; i++)
            if (ParameterCreator.CreateSaveCharacterData(new() { monsterNo = friends[i], level = 12 }, hub.glimbleDataManager) is { } friend)
                team[i + 1].storageIndex = save.characterStorage.Add(friend);
    }

    /// <summary>
    /// Replaces the page on the wall. A name that isn't in the table throws only after the old page
    /// is gone.
    /// </summary>
    public void Show(string page, Language language)
    {
        // The managers are cleared while the pieces still exist, because boards and status cards
        // they lent may hang on the wall destroyed below. Either manager may not exist yet.
        CharmBoardManager.instance?.Clear();
        GlimbleStatusManager.instance?.Clear();
        foreach (var piece in m_shown)
            EngineObject.Destroy(piece);
        m_shown.Clear();
        hud?.sceneObject.SetActive(false);
        // Comes before the page is built, so its texts are made in the new language. Speak runs
        // frames itself, and during these there is no wall.
        Speak(language);
        wall = Hang(new SceneObject("Wall", new RectTransform(), null));
        wall.Add<Canvas>().sortingOrder = WALL_ORDER;
        var paint = wall.Add<Image>();
        paint.color = new(0.42f, 0.56f, 0.66f);
        pages[page](this);
        // Gives flows and effects that the page only started 40 frames to go on before the
        // picture.
        Run(40);
    }

    public void Speak(Language language)
    {
        // The language is set first, then its messages are loaded; the method returns when they
        // are there.
        hub.language = language;
        var change = StepRunner.Start(messages.SetLanguageCoroutine(language));
        Wait(() => change.isDone, $"The language {language}");
    }

    /// <summary>
    /// Null until the first Show, so Place, Print and Paint can't be used before it.
    /// </summary>
    public SceneObject wall { get; private set; } = null!;
    public bool isLifeSize { get; }

    public void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
            m_frame(null);
    }

    /// <summary>A copy of a template, with its middle so far from the upper left corner of a 1280 x 720 picture.</summary>
    public SceneObject Place(string template, float x, float y, Vector2? size = null)
    {
        // The part before the slash names the bundle, the rest the template: "prefabs_parts/Panel"
        // gives "prefabs_parts" and "Panel". A name without a slash throws at the range below.
        var slash = template.IndexOf('/');
        var asset = resources.LoadAssetBundle<Template>(template[..slash], template[(slash + 1)..]) ?? throw new InvalidOperationException($"There is no template {template}.");
        var copy = SceneObject.Copy(asset, wall.transform);
        var element = (RectTransform)copy.transform;
        // Anchors and pivot go to the middle first, because size and position are measured from
        // them.
        element.anchorMin = element.anchorMax = element.pivot = new(0.5f);
        if (size is { } given)
            element.sizeDelta = given;
        // Turns a distance from the upper left corner into one from the middle, with y upwards:
        // (640, 360) becomes (0, 0) and (228, 391) becomes (-412, -31).
        element.anchoredPosition = new(x - 640, 360 - y);
        return copy;
    }

    /// <summary>What stands next to the pieces.</summary>
    public void Write(string text, float x, float y) => Print(text, x, y, 17, isLeft: true);

    /// <returns>Where the text ends.</returns>
    public float Print(string text, float x, float y, float size, bool isOverScene = false, bool isLeft = false)
    {
        // The box is 1.4 times as high as the letters, 23.8 for size 17, and up to 700 wide.
        var label = Place(isOverScene ? "prefabs_parts/TextOverScene" : "prefabs_parts/Text", x, y, new(700, size * 1.4f)).Get<Text>();
        (label.text, label.fontSize, label.maxFontSize, label.color) = (text, size, size, Color.white);
        if (isLeft)
        {
            label.alignment = TextAlignment.Left;
            // The position belongs to the pivot, so x now marks the left edge of the text instead
            // of its middle, and x plus the width is its end.
            label.rectTransform.pivot = new(0, 0.5f);
        }
        return x + label.preferredSize.X;
    }

    /// <summary>A piece of the skin.</summary>
    public Image Paint(string piece, float x, float y, float width, float height) =>
        Paint(resources.LoadAssetBundle<Sprite>("textures_skin", piece) ?? throw new InvalidOperationException($"The skin has no {piece}."), x, y, width, height);

    /// <summary>
    /// Uses the same coordinates as Place, but makes a new object under the wall instead of copying
    /// a template.
    /// </summary>
    public Image Paint(Sprite sprite, float x, float y, float width, float height)
    {
        var image = new SceneObject(sprite.name, wall.transform).Add<Image>();
        image.sprite = sprite;
        var element = image.rectTransform;
        (element.sizeDelta, element.anchoredPosition) = (new(width, height), new(x - 640, 360 - y));
        return image;
    }

    /// <summary>Has something go with the page.</summary>
    public SceneObject Hang(SceneObject piece)
    {
        m_shown.Add(piece);
        return piece;
    }

    /// <summary>
    /// Runs frames until the condition holds. It is checked before the first frame, so one that is
    /// already true costs none. After 3001 frames, about 50 seconds at 60 a second, it throws with
    /// the name of what was awaited, so a page that hangs can't block the run.
    /// </summary>
    public void Wait(Func<bool> condition, string what)
    {
        for (var i = 0; !condition(); i++)
        {
            if (i > 3000)
                throw new TimeoutException($"{what} does not come.");
            m_frame(null);
        }
    }
}
