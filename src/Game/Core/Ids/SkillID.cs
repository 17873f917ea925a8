namespace Kelvo.Battle.Skill;

/// <summary>
/// The number of a skill: its row in the skill tables and its label in the skill texts. Saves store it, so it never changes;
/// the names are those of the skill table.
/// </summary>
public enum SkillID
{
    // Ordinary attacks: for each element one up close and one from afar.
    SoftSwat, ButtonFlick, WarmNose, SparkSpit, WetSlap, DripShot, OffBeat, HighNote, CrustKnock, CrumbFlick,
    KnuckleKnock, ChipFlick, LeafPat, SeedSpit, SleepyPaw, ShadeFlick, RockTap, PebbleFlick, PepperPoke, HotSeed,
    WingPat, CheekPuff, SourNip, PipSpit, Clank, BoltFlick, StickyPat, Gumdrop, FinSlap, ShellSkip, ColdShoulder,
    Snowball, Scrape, SootBall, PetalPat, BudToss,

    // Skills that creatures learn, and what they do when they cannot.
    YarnToss = 36, BobbleBarrage, PillowPounce, TasselWhirl, LooseThread, TangleTrap, NeedleVolley, WarmPullover,
    TuckIn, DarnIt, CracklingFleece, QuiltDrop, HotMouthful, SneezingFit, GingerKick, CurryCloud, CloveNeedles,
    MustardDash, BurntTongue, SecretRecipe, PinchTooMuch, CinnamonSwirl, HorseradishHit, WholeSpiceRack, PaperDarts,
    KiteSwoop, Whirligig, WindAtYourBack, OpenWindow, BalloonDrop, ColdDraught, Weathervane, SecondBreath,
    FeatherFeet, LaundryDay, StormKite, WindUpPunch, CogToss, MarchingGears, NoonWhistle, RailDash, MagnetMitt,
    SpitAndPolish, OilChange, LooseScrew, CopperCoil, TubaBlast, TowerClock, LemonSquirt, FizzRocket, PickleJuice,
    SlipperyPeel, SourFace, ShakenBottle, WakeUpTwist, VinegarMop, CitrusSpin, TartSip, WellPreserved, CorkPop,
    IcicleRow, SnowSlide, ShakenSnow, BlackIce, IceCube, WinterCoat, HotCocoa, SnowAngel, WindowFlowers, Igloo,
    NorthernLights, WholeHillside, EmberTrot, CoalScatter, BonfireRing, HotCoals, ChimneyRoar, ToastBothSides,
    StokeUp, SingedWhisker, Fireside, RocketKindling, OvenDoor, BothEnds, Refrain, ABeatBehind, DrumRoll,
    MarchingStep, OnceMore, CradleTune, Earworm, HushNow, CymbalClap, TuningHum, SingAlong, GrandFinale, PopcornBurst,
    RollingLoaf, FlourCloud, HotBuns, SheafSweep, BakersDozen, BreadcrumbTrail, SecondHelping, HeartyBreakfast,
    StickyDough, Millstone, RisingDough, Cloudburst, PuddleJump, PitterPatter, GutterSlide, RainBarrel, GrowlingSky,
    ForkedFlash, PocketRainbow, UmbrellaUp, SoakedThrough, AfterTheRain, WeatherFront, CandyHail, CaramelPull,
    WhippedSwirl, OneMoreSweet, HoneyDrip, ToffeeHammer, SprinkleFan, JellyBounce, Toothache, SyrupRibbon,
    SugarCoating, CakeTower, FreshSalad, VineSwing, Beanstalk, NettlePat, SunNap, GreenThumb, HedgeWall, AllElbows,
    TurnipDrop, FernSpiral, IvyHug, DandelionDrift, WholeGarden, LogRoll, CarvedDuck, PineconeRain, WoodpeckerBeat,
    SplinterFan, Timber, RootSnare, AmberDrip, RingByRing, StumpSeat, BatteringTrunk, CrookedBranch, NightCap,
    FallingStar, MoonLamp, ShadowHop, StarShower, PinchOfSand, UnderTheBed, LongShadow, LightsOut, OwlWatch,
    MidnightSnack, QuietEclipse, JettyJump, FoamRings, Undertow, AnchorDrop, RideTheSwell, LadleSwirl, SeaweedWrap,
    InkBlot, HighWater, PinsAndNeedles, SaltSpray, PearlToss, HarbourCalm, SkippingStone, CobbleRush, Landslip,
    StackedUp, GravelFan, BoulderBowl, DustBath, CrystalPrickle, HeavyFeet, QuartzGlint, SittingMountain, ChalkLine,
    Bouquet, RoseHedge, PerfumeCloud, SpringCleaning, PetalSlide, DaisyChain, PressedFlower, ForgetMeLots,
    SunFollower, ThornCurtsy, NectarSip, FullBloom, EmptyPlate, ColdPot, HopBack, SkipBack, SlideBack,

    /// <summary>The number of skills.</summary>
    Max,

    /// <summary>What a flustered creature does instead of the skill it was told to use.</summary>
    Panic = AllElbows,

    /// <summary>What a tingly creature does instead of the skill it was told to use.</summary>
    Paralysis = PinsAndNeedles,

    /// <summary>The only skill that leaves a decoy behind.</summary>
    Decoy = CarvedDuck,

    BackStep_0 = HopBack,
    BackStep_1 = SkipBack,
    BackStep_2 = SlideBack,

    /// <summary>An empty skill slot.</summary>
    Invalid = 0xFFFF,
}
