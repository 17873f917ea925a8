/*
 * Compares numbers and words in the game's texts with its tables and with small fights in an
 * Arena. The constructor switches to English, as the patterns here read English sentences. Skills
 * are fought once each by Try, which listens to both bodies and then reads the text; stones are
 * measured twice by Measure, with and without the stone. Mixtures, goods and languages are checked
 * without a fight. Where many texts are checked in one test, faults gather in m_faults and are
 * asserted at the end, so that one run names them all.
 */
namespace Kelvo.Tests.Core;

using System.Globalization;
using System.Text.RegularExpressions;
using Xunit;

/// <summary>
/// What texts promise is what tables say and the smallest battle measures, so that no changed number breaks a promise unseen. The English
/// texts are read; whatever digits the other languages have must be the same.
/// </summary>
public sealed class PromiseTests
{
    /// <summary>
    /// ShareOf turns these words into numbers and takes what it does not know for a quarter, so a
    /// share added here has to be added there too.
    /// </summary>
    private const string NUMBER = "(half|a third|a quarter)";

    /// <summary>
    /// The place in the list is the number: "three" stands at 3. Nothing may be put in between.
    /// </summary>
    private static readonly string[] s_numbers = ["no", "one", "two", "three", "four", "five", "six", "seven", "eight", "nine", "ten", "eleven", "twelve"];

    /// <summary>What a skill can raise and lower, by the word that texts have for it. In the table of conditions a lot stands four rows further.</summary>
    private static readonly (string word, ConditionID up, ConditionID down)[] s_powers =
    [
        ("attack", ConditionID.DamageUp, ConditionID.DamageDown), ("guard", ConditionID.DefenseUp, ConditionID.DefenseDown),
        ("speed", ConditionID.SpeedUp, ConditionID.SpeedDown), ("will", ConditionID.ResistUp, ConditionID.ResistDown),
    ];

    private const int A_LOT = 4;

    /// <summary>
    /// The words are looked for with their capital letter, just as they stand in the texts.
    /// </summary>
    private static readonly (string word, ConditionID id)[] s_ailments =
    [
        ("Queasy", ConditionID.Poison), ("Tingly", ConditionID.Paralysis), ("Asleep", ConditionID.Sleep), ("Iced over", ConditionID.Freeze),
        ("Singed", ConditionID.Burn), ("Flustered", ConditionID.Panic), ("Tongue-tied", ConditionID.Stillbind), ("Yawning", ConditionID.Sleep_Force),
    ];

    private readonly Arena m_arena = new();
    /// <summary>
    /// xUnit makes a new instance for each test case, so the list starts empty each time.
    /// </summary>
    private readonly List<string> m_faults = [];

    public PromiseTests() => Speak(Language.English);

    private void Speak(Language language)
    {
        // The change runs over frames, so the arena has to step until it is done; only then may
        // texts be read.
        var change = StepRunner.Start(MessageManager.instance.SetLanguageCoroutine(language));
        Assert.True(m_arena.RunUntil(() => change.isDone, 10));
    }

    // ---- Skills

    /// <summary>HP that come back, hits that are counted, and all that a skill raises, lowers and causes: no less than it says and no more.</summary>
    [Fact]
    public void SkillsDoWhatTheySay()
    {
        // Ids below the length of the normal table are left out, and so are the two named here.
        for (var skill = (SkillID)SkillUtility.NORMAL_SKILL_TABLE.Length; skill < SkillID.Max; skill++)
            if (skill is not (SkillID.Panic or SkillID.Paralysis))
                Try(skill, SkillUtility.GetSkillInfo(skill));
        Assert.True(m_faults.Count == 0, string.Join('\n', m_faults));
    }

    /// <summary>
    /// Lets a new user run the skill once against a new target, notes what happens to both, and
    /// then holds the text against it. Faults are noted, not thrown, so the bodies are cleared away
    /// and the next skill still gets its turn.
    /// </summary>
    private void Try(SkillID skill, string text)
    {
        // Both start with 5,000,000 of 20,000,000 HP, which leaves room for harm as well as for
        // healing.
        const int MUCH = 20_000_000;
        var user = m_arena.Add(Side.Self, default, [SkillID.SoftSwat, skill], stones: static result => result.passivePotentialParameter.debuffProbPercent = 20);
        var target = m_arena.Add(Side.Enemy, default, level: 100);
        // The target stands within reach but not too close: a skill with a distance of 5 puts it
        // at 6.1.
        target.transform.position = new(0, 0, 2.1f + 0.8f * user.skill.GetDistance((int)SkillIndex.Uniq_0));
        foreach (var body in new[] { user, target })
            (body.parameter.max.hp, body.parameter.calc.hp) = (MUCH, MUCH / 4);
        var (hits, lost, healed, isFinished, bodies) = (0, 0, 0, false, new HashSet<object>());
        var (own, caused) = (new Dictionary<ConditionType, string>(), new Dictionary<ConditionType, string>());
        // All of this must be subscribed before the skill runs, or the first hits and conditions
        // would be missed.
        target.onDamage.Subscribe(_ => hits++);
        user.onRecover.Subscribe(amount => healed += amount);
        user.onConditionChange.Subscribe(_ => Note(user, own));
        target.onConditionChange.Subscribe(_ => Note(target, caused));
        user.skill.onSkillFinished.Subscribe(_ => isFinished = true);
        m_arena.Run(2 * Arena.FRAME);
        user.RunSkill((int)SkillIndex.Uniq_0);
        // The condition is asked again and again while time passes, and gathers the skill objects
        // on the way. They come and go, so a look at the end would miss those already gone.
        m_arena.RunUntil(() =>
        {
            bodies.UnionWith(SkillObjectManager.instance.running);
            return isFinished;
        }, 12);
        // What is still in flight when the skill ends can hit later, so the counts are read only
        // when nothing runs any more.
        m_arena.RunUntil(static () => SkillObjectManager.instance.running.Count == 0, 13);
        lost = MUCH / 4 - target.parameter.calc.hp;

        // The share is one of the full HP. "A quarter of the HP, and another" is twice 0.25, so
        // 10,000,000 have to come back.
        if (Regex.Match(text, $"Brings back {NUMBER} of the HP(, and another)?", RegexOptions.IgnoreCase) is { Success: true } back)
            Compare("HP", ShareOf(back.Groups[1].Value) * (back.Groups[2].Success ? 2 : 1), (double)healed / MUCH);
        // Here the share is one of what the target lost, not of the user's HP.
        if (Regex.Match(text, $"{NUMBER} (of the harm )?comes back as HP", RegexOptions.IgnoreCase) is { Success: true } taken)
            Compare("HP of the harm", ShareOf(taken.Groups[1].Value), (double)healed / lost);
        // Only one of groups 1 and 5 can match, so joining them gives the number word. "Three
        // quick blows, and a strong one" is 3 + 1 = 4 and is held against the skill objects seen;
        // "Two of them come" is 2 and is held against the hits.
        if (Regex.Match(text, @"^(\w+) (strong|quick|light) (blows|hits)(, and a strong one)?|^(\w+) of them (come|fly, each)|Bounces (twice)") is { Success: true } counted)
            Compare("hits", counted.Groups[7].Success ? 2 : Array.IndexOf(s_numbers, (counted.Groups[1].Value + counted.Groups[5].Value).ToLowerInvariant()) + (counted.Groups[4].Success ? 1 : 0),
                counted.Groups[4].Success ? bodies.Count : hits); // in a fan, only some hit the same one
        if (text.Contains("more than once", StringComparison.Ordinal) && hits < 2)
            m_faults.Add($"{skill}: hits {hits} times. {text}");

        var (raised, lowered) = (new SortedSet<string>(), new SortedSet<string>());
        // Each sentence is read by itself, so that "a lot" in one does not make the change in
        // another greater.
        foreach (var sentence in text.Split('.'))
        {
            foreach (var (word, up, down) in s_powers)
                if (Regex.IsMatch(sentence, $@"\b{word}\b"))
                {
                    var more = sentence.Contains("a lot", StringComparison.Ordinal) ? A_LOT : 0;
                    // "ower" finds both "Lowers" and "lower". A sentence with "Raises" counts as
                    // raising, whatever else it says.
                    if (sentence.Contains("Raises", StringComparison.Ordinal))
                        raised.Add($"{up + more}");
                    else if (sentence.Contains("ower", StringComparison.Ordinal))
                        lowered.Add($"{down + more}");
                }
            foreach (var (word, id) in s_ailments)
                if (sentence.Contains(word, StringComparison.Ordinal))
                    lowered.Add($"{id}");
        }
        // The sets must be equal, so a condition that the text leaves out is a fault just like one
        // that does not come. What is raised is looked for on the user, the rest on the target.
        if (!raised.SetEquals(own.Values) || !lowered.SetEquals(caused.Values))
            m_faults.Add($"{skill}: raises [{string.Join(' ', own.Values)}], causes [{string.Join(' ', caused.Values)}]. {text}");
        EngineObject.Destroy(user.sceneObject);
        EngineObject.Destroy(target.sceneObject);
        // A little time lets both bodies go before the next skill is tried in the same arena.
        m_arena.Run(0.1f);

        void Compare(string what, double promised, double measured)
        {
            // A twentieth either way is allowed. For small counts that means exact: with 3
            // promised, 0.15 is less than one hit.
            if (Math.Abs(promised - measured) > 0.05 * promised)
                m_faults.Add($"{skill}: {what} {measured:0.##} instead of {promised:0.##}. {text}");
        }

        // The first time counts: later ones add up.
        void Note(CharacterComponent body, Dictionary<ConditionType, string> seen)
        {
            // Rows for a little and for a lot share a type, so below Poison the value must also
            // match to tell them apart. From Poison on, the type is enough. TryAdd keeps the first
            // row seen for a type, even if the sum changes later.
            foreach (var row in m_arena.common.glimbleConditionDataSet.m_datas)
                if (body.condition.IsActive(row.m_type) && (row.m_type >= ConditionType.Poison || MathF.Abs(body.condition.GetDataSum(row.m_type, Condition.ValueType.A) - row.m_Value_A) < 0.001f))
                    seen.TryAdd(row.m_type, $"{row.m_id}");
        }
    }

    // ---- Stones

    private const SkillID MENDS = (SkillID)45;

    /// <summary>
    /// How to measure what each command changes, given the arena, the user and the target. Only the
    /// ratio of two results is used, so the units need not agree, but more of the effect must give
    /// a greater number.
    /// </summary>
    private static readonly Dictionary<CommandID, Func<Arena, CharacterComponent, CharacterComponent, double>> s_measures = new()
    {
        [CommandID.Parameter_HpPercent] = static (_, user, _) => user.parameter.max.hp,
        [CommandID.Parameter_AttackPercent] = static (arena, user, target) =>
        {
            user.RunSkill((int)SkillIndex.Normal);
            arena.Run(2);
            return target.parameter.max.hp - target.parameter.calc.hp;
        },
        [CommandID.Parameter_MoveSpeedPercent] = static (arena, user, _) =>
        {
            // The way is long enough that the user does not arrive, and the first second is left
            // out so that setting off does not count. It walks towards negative X, hence start
            // minus end.
            user.navMeshAgent.destination = new(-40, 0, 0);
            arena.Run(1);
            var start = user.transform.position.X;
            arena.Run(1);
            return start - user.transform.position.X;
        },
        [CommandID.Parameter_ChargeSecondPercent] = static (arena, user, _) =>
        {
            var wait = 0.0;
            // The count runs down, so the greatest value reported is the whole wait.
            user.skill.chargeSecondCount.Subscribe(left => wait = Math.Max(wait, left));
            user.RunSkill((int)SkillIndex.Uniq_0);
            arena.Run(4);
            return wait;
        },
        [CommandID.Parameter_KnockBackDistancePercent] = static (_, user, _) => user.CalculateKnockBackDistance(10),
        [CommandID.Parameter_HealPercent] = static (arena, user, _) =>
        {
            var healed = 0;
            // With 1 HP left there is room for the healing, which the full HP would otherwise cut
            // short.
            user.parameter.calc.hp = 1;
            user.onRecover.Subscribe(amount => healed += amount);
            user.RunSkill((int)SkillIndex.Uniq_0);
            arena.Run(4);
            return healed;
        },
    };

    /// <summary>"+20%" on a stone is a fifth more in battle, and "−20%" a fifth less.</summary>
    [Theory]
    [InlineData(CommandID.Parameter_HpPercent, 0.2f)]
    [InlineData(CommandID.Parameter_AttackPercent, 0.2f)]
    [InlineData(CommandID.Parameter_MoveSpeedPercent, 0.2f)]
    [InlineData(CommandID.Parameter_ChargeSecondPercent, -0.2f)]
    [InlineData(CommandID.Parameter_KnockBackDistancePercent, -0.2f)]
    [InlineData(CommandID.Parameter_HealPercent, 0.2f)]
    public void StonesDoWhatTheySay(CommandID id, float value)
    {
        CommandFactory.CreateCommand(out var stone, id, new(value, -1, 1, true));
        var text = m_arena.game.potentialDataManager.GetPropertyValueString(stone, isPlusMinus: true);
        // The texts use the true minus sign, not a hyphen.
        Assert.Matches(value > 0 ? @"^\+20\.0%$" : @"^−20\.0%$", text);
        // With 0.2 the ratio has to be 1.2, with -0.2 it has to be 0.8, each within 0.02.
        Assert.Equal(1 + value, Measure(id, (IParameterCommand)stone) / Measure(id, null), 0.02);
    }

    /// <summary>
    /// Runs one measurement with fresh bodies. Null stands for no stone and gives the value to
    /// compare with.
    /// </summary>
    private double Measure(CommandID id, IParameterCommand? stone)
    {
        // The same seed for both runs keeps chance from looking like an effect of the stone.
        Rng.Seed(1);
        var user = m_arena.Add(Side.Self, default, [SkillID.SoftSwat, MENDS], level: 60, stones: result => stone?.Execute(result.passivePotentialParameter));
        var target = m_arena.Add(Side.Enemy, new(0, 0, 2.5f), level: 100);
        m_arena.Run(2 * Arena.FRAME);
        var measured = s_measures[id](m_arena, user, target);
        EngineObject.Destroy(user.sceneObject);
        EngineObject.Destroy(target.sceneObject);
        m_arena.Run(0.1f);
        return measured;
    }

    // ---- What is cooked

    /// <summary>Each mixture becomes a dish whose card fits it, and one that is more than a colour if any fits.</summary>
    [Fact]
    public void MixturesBecomeWhatTheirCardSays()
    {
        var (recipes, items) = (m_arena.game.cookRecipeDataSet, m_arena.game.itemDataSet);
        // Cards are found by their place in this list and dishes by their no, so the rows have to
        // stand in the order of their no.
        var cards = recipes.m_datas.Select(static recipe => DataPath.COOK_RECIPE_DESC.At(recipe.no).text).ToArray();
        // The order of ingredients does not matter here, so Mix goes on from the last item taken
        // and not from the first. That gives 1 1 1 1 2 but not 1 1 1 2 1.
        foreach (var foods in Mix([], 1))
        {
            var dish = recipes.GetCookedRecipeData(foods.Average(food => items.GetItem(food).price), items, foods).no;
            var fitting = Enumerable.Range(0, cards.Length).Where(card => Fits(cards[card], foods)).ToList();
            var isPlain = fitting.TrueForAll(card => IsPlain(cards[card]));
            // Two things are faults: a dish whose card does not fit, and a plain dish where a more
            // particular card would fit.
            if (!fitting.Contains(dish) || !isPlain && IsPlain(cards[dish]))
                m_faults.Add($"{string.Join(' ', foods)} becomes '{cards[dish]}', not '{string.Join("' or '", fitting.Select(card => cards[card]))}'.");
        }
        Assert.True(m_faults.Count == 0, string.Join('\n', m_faults.Take(20)));

        static IEnumerable<List<Ingredient>> Mix(List<Ingredient> taken, int first) => taken.Count == 5 ? [taken]
            : Enumerable.Range(first, (int)Ingredient.Max - first).SelectMany(item => Mix([.. taken, (Ingredient)item], item));
        static bool IsPlain(string card) => card.EndsWith("if nothing else fits.", StringComparison.Ordinal) || card.StartsWith("Whatever", StringComparison.Ordinal);
    }

    /// <summary>"At least 3 plants and 2 red ingredients": what a plant is, its own text says.</summary>
    private static bool Fits(string card, List<Ingredient> foods)
    {
        // This card names no number, so the pattern below would find nothing in it and let any
        // mixture pass.
        if (card == "Any Hearth Spark will do.")
            return foods.Contains(Ingredient.Legend);
        // All parts have to hold, and one ingredient may count for several: a red plant is both a
        // plant and red. A card without such parts fits everything, as those that begin with
        // "Whatever" should.
        return Regex.Matches(card, @"(\d|five|three)( of them)? (plant|sweet|mushroom|mineral|red|blue|yellow|grey|hard)", RegexOptions.IgnoreCase).All(part =>
        {
            var count = int.TryParse(part.Groups[1].Value, out var digit) ? digit : Array.IndexOf(s_numbers, part.Groups[1].Value.ToLowerInvariant());
            // Only the first sentence of an item's text says what it is; later ones may mention
            // other things.
            return foods.Count(food => DataPath.ITEM_DESC.At((int)food).text.Split('.')[0].Contains(part.Groups[3].Value, StringComparison.OrdinalIgnoreCase)) >= count;
        });
    }

    // ---- Goods, awards and guides

    /// <summary>What stands last in the text of goods.</summary>
    private static readonly Dictionary<EffectID, string> s_goods = new()
    {
        [EffectID.ExpUp] = "Expeditions teach everyone a little more.",
        [EffectID.BatteryAdd] = "The battery holds {0} more.",
        [EffectID.VisitNumUp] = "Guests like to bring company.",
        [EffectID.ItemDropNumUp] = "{2} ingredients are easier to find.",
        [EffectID.LvTrainingUp] = "Training for levels goes better.",
        [EffectID.HiramekiTrainingUp] = "Bright ideas come more easily.",
        [EffectID.RecycleNumUp] = "Recycling brings more ingredients.",
        [EffectID.MultiSlotUp] = "New guests have more places for any stone.",
        [EffectID.ExpUpLv] = "Everyone up to level {1} learns faster.",
        [EffectID.FsGiftTicketUp] = "{0} more gift tickets each day.",
    };

    [Fact]
    public void GoodsDoWhatTheySay()
    {
        foreach (var goods in m_arena.game.goodsDataSet.datas)
        {
            var text = DataPath.BASE_OBJECT_DESC.At(goods.mstxtID).text;
            // {0} and {1} are the first two effect values, {2} is the second one as a colour. A
            // missing second value counts as 0.
            var promise = s_goods.TryGetValue(goods.effectID, out var words)
                ? string.Format(CultureInfo.InvariantCulture, words, goods.effectValues[0], goods.effectValues.ElementAtOrDefault(1), (ColorGroup)(int)goods.effectValues.ElementAtOrDefault(1)) : "";
            // An effect without an entry has an empty promise, which any text ends with. So its
            // text must not end like another effect's either, compared from behind the last
            // placeholder: " learns faster." for ExpUpLv, the whole sentence where there is none.
            if (!text.EndsWith(promise, StringComparison.Ordinal) || promise == "" && s_goods.Values.Any(other => text.EndsWith(other[(other.LastIndexOf('}') + 1)..], StringComparison.Ordinal)))
                m_faults.Add($"{goods.id}: '{text}' should end with '{promise}'.");
        }
        Assert.True(m_faults.Count == 0, string.Join('\n', m_faults));
    }

    [Fact]
    public void AwardsCountFromTheNumberThatTheyName()
    {
        var awards = m_arena.game.achievementSaveAccessor;
        foreach (var id in new[] { AwardID.LevelUp_50, AwardID.LevelUp_100 })
        {
            var level = NumberIn(DataPath.COUNT_DESC.At((int)id).text, @"to level (\d+)");
            // For a text that says 50, going from 48 to 49 must not count, and going from 49 to 50
            // must count once.
            awards.IncrementLevelUp(level - 2, level - 1);
            Assert.Equal(0, awards.Get(id));
            awards.IncrementLevelUp(level - 1, level);
            Assert.Equal(1, awards.Get(id));
        }
        // The awards from StageClear_Lv70 on stand in the same order as the different stage levels
        // in the table, so the place of a level finds its award.
        var isles = resources.GetAsset<StageSettingDataSet>("datas_stage", "StageSettingDataSet").m_datas.Where(static stage => stage.dungeonID == DungeonID.extra1).Select(static stage => stage.stageLevel).Distinct().ToArray();
        for (var isle = 0; isle < isles.Length; isle++)
            Assert.Equal(isles[isle], NumberIn(DataPath.COUNT_DESC.At((int)AwardID.StageClear_Lv70 + isle).text, @"level (\d+)"));
    }

    [Fact]
    public void GuidesCountRight()
    {
        // The full stop belongs to the match, so that 2 is not found in 23.
        Assert.Contains($"There are {m_arena.game.cookRecipeDataSet.GetDataCount()}.", DataPath.HOWTOPLAY.At((int)Label.MsgHowtoplay_howtoplay_024_000).text, StringComparison.Ordinal);
        Assert.Contains($"Up to {s_numbers[FormationDefine.MAX_MEMBER]} friends", DataPath.HOWTOPLAY.At((int)Label.MsgHowtoplay_howtoplay_003_000).text, StringComparison.Ordinal);
    }

    /// <summary>Some write a number out, but where there are digits, they are the same.</summary>
    [Theory]
    [InlineData(DataPath.SKILLINFO, (int)SkillID.Max)]
    [InlineData(DataPath.BASE_OBJECT_DESC, 57)]
    [InlineData(DataPath.COOK_RECIPE_DESC, 23)]
    public void EveryLanguagePromisesTheSame(DataPath file, int count)
    {
        // Has to be read before the loop, while the language is still the English that the
        // constructor set.
        var english = Read();
        foreach (var language in Enum.GetValues<Language>().Where(static language => language is not (Language.Null or Language.English)))
        {
            Speak(language);
            // Texts are compared by their number. Where either side has no digits there is nothing
            // to compare.
            foreach (var (number, (text, digits)) in Read().Index())
                if (digits != "" && english[number].digits is not "" and var same && digits != same)
                    m_faults.Add($"{language} {number}: {text}");
        }
        Assert.True(m_faults.Count == 0, string.Join('\n', m_faults));

        // FormKC turns full-width digits into plain ones. Sorting lets a language name its numbers
        // in another order, so "3 of 20" and "20, of which 3" are the same.
        List<(string text, string digits)> Read() => [.. Enumerable.Range(0, count).Select(number => file.At(number).text)
            .Select(static text => (text, string.Join(' ', Regex.Matches(text.Normalize(System.Text.NormalizationForm.FormKC), @"\d+").Select(static digits => digits.Value).Order())))];
    }

    /// <summary>
    /// A text that does not match gives an empty group, on which Parse throws, so changed wording
    /// fails the test.
    /// </summary>
    private static int NumberIn(string text, string pattern) => int.Parse(Regex.Match(text, pattern).Groups[1].Value, CultureInfo.InvariantCulture);

    private static double ShareOf(string words) => words.ToLowerInvariant() switch { "half" => 1 / 2.0, "a third" => 1 / 3.0, _ => 1 / 4.0 };
}
