namespace Content.Sound;

using System.IO.Enumeration;
using Content.Balance;
using Content.Skills;
using Content.Text;
using Engine.Sound;
using Kelvo.Sound;

/// <summary>
/// Makes the bank out of events.csv. A name with * stands for all events that fit and have no row of their own; an event that
/// several of them fit does what each of them says. The voices of all species are added, and to each skill without a row of
/// its own the sound of its way: how something is thrown is heard beside what.
/// </summary>
internal sealed class SoundEvents : DerivedContent
{
    private const string FILE = "sounds_common/events.csv", WAYS = "sounds_common/ways.csv";

    /// <summary>Seconds within which a skill reaches all whom one cast is for.</summary>
    private const float ONE_CAST = .35f;

    private const float HINT = .16f;

    /// <summary>Whose voice sounds as it was made.</summary>
    private const float MIDDLE_SIZE = .8f;

    /// <summary>The endings of the voices' events, and the calls that they play by turns: two for what is heard most.</summary>
    private static readonly (string ending, string[] calls)[] s_calls =
        [("", ["call", "call-2"]), ("_Dead", ["faint"]), ("_Resurrect", ["wake"]), ("_EnemyDead", ["beaten", "beaten-2"]), ("_BossDead", ["boss"])];

    public override void Build(ContentBuild build)
    {
        var rows = build.Rows<SoundCue>(FILE);
        var clips = ClipNames(build); // with all their takes
        var events = Enum.GetNames<EventID>().Where(name => name != nameof(EventID.None)).ToList();
        var own = rows.Select(row => row.name).ToHashSet();
        var silent = events.ToHashSet();
        var cues = new List<SoundCue>();
        for (var i = 0; i < rows.Length; i++)
        {
            var (row, place) = (rows[i], new Place(FILE, i + 2));
            var isFamily = row.name.Contains('*');
            var fitting = events.Where(name => isFamily ? !own.Contains(name) && FileSystemName.MatchesSimpleExpression(row.name, name) : name == row.name).ToList();
            if (fitting.Count == 0)
                build.Error(place, "UnknownEvent", $"No event is called '{row.name}'. The names stand in {nameof(EventID)}.");
            foreach (var clip in row.clips.Where(clip => !clips.ContainsKey(clip)))
                build.Error(place, "UnknownClip", $"There is no clip '{clip}'. Add it to effects.csv or music/, or choose another one.");
            if (row.when != "" && row.when.Count(letter => letter == '=') != 1)
                build.Error(place, "When", $"'{row.when}' has to be a group and its state: Damage=Critical.");
            silent.ExceptWith(fitting);
            cues.AddRange(fitting.Select(name => row with { name = name, clips = [.. row.clips.SelectMany(clip => clips.GetValueOrDefault(clip, []))] }));
        }
        foreach (var name in silent)
            build.Error(new(FILE), "SilentEvent", $"The event {name} has no row. Say what it does.");

        var ways = build.Rows<SkillWay>(WAYS).ToDictionary(static way => way.like, static way => way.clip);
        foreach (var clip in ways.Values.Where(clip => !clips.ContainsKey(clip)))
            build.Error(new(WAYS), "UnknownClip", $"There is no clip '{clip}'. Add it to effects.csv, or choose another one.");
        foreach (var skill in build.Rows<SkillRow>("datas_skill/skills.csv"))
        {
            var name = $"Play_SP_{skill.element}_{skill.path}";
            if (!events.Contains(name) || own.Contains(name))
                continue;
            if (ways.TryGetValue(skill.like, out var clip))
                cues.Add(new() { name = name, clips = clips.GetValueOrDefault(clip, []), volume = .42f, pitchSpread = .1f, gap = ONE_CAST });
            else
                build.Error(new(WAYS), "SilentWay", $"Skills such as {skill.name} follow the pattern '{skill.like}'. Say how that sounds.");
        }

        cues.AddRange(build.Rows<SpeciesRow>("datas_glimble/species.csv").SelectMany(species => VoiceOf(species, clips.GetValueOrDefault(species.element_1.ToString().ToLowerInvariant(), []))));
        build.AddTable("sounds_common", SoundBank.ASSET, new SoundBank { cues = [.. cues] });
    }

    /// <summary>What is heard of a pattern that skills follow.</summary>
    private sealed class SkillWay
    {
        public string like = "", clip = "";
    }

    /// <param name="element">What its element sounds like: a little of it is in each call.</param>
    private static IEnumerable<SoundCue> VoiceOf(SpeciesRow species, string[] element)
    {
        // Small throats are high. The rest tells families of one build apart.
        var pitch = MathF.Pow(MIDDLE_SIZE / species.size_m, .45f) * (.92f + species.family.Sum(letter => letter) % 9 * .02f);
        SoundCue Say(string name, string[] calls) => new()
        {
            name = name,
            clips = [.. calls.Select(call => Voices.ClipOf(species.body_plan, call))],
            volume = .6f,
            pitch = Math.Clamp(pitch, .6f, 1.6f),
            pitchSpread = .06f,
            limit = 2,
        };
        (string name, string[] calls)[] all = [.. s_calls.Select(call => ($"Play_2d_pv{species.number:D3}_3D{call.ending}", call.calls)), ($"Play_Voice_2d_pv{species.number:D3}", s_calls[0].calls)];
        return [.. all.Select(one => Say(one.name, one.calls)), .. all.Where(static one => one.calls == s_calls[0].calls).Select(one => Say(one.name, []) with { clips = element, volume = HINT })];
    }

    private static Dictionary<string, string[]> ClipNames(ContentBuild build)
    {
        var effects = build.Rows<Layer>(Effects.FILE).Where(static layer => layer.clip != "").ToDictionary(static layer => layer.clip, static layer => Effects.NamesOf(layer).ToArray());
        foreach (var song in build.Files("sounds_common/music", "*.yaml").Select(static file => Path.GetFileNameWithoutExtension(file)))
            effects[song] = [song];
        return effects;
    }
}
