namespace Benchmarks;

using System.Globalization;
using System.Runtime.InteropServices;
using Kelvo.Tests;

/// <summary>
/// Plays whole battles without a window and counts what a player could make out: it draws the outlines of all fighters, as they
/// are posed and seen by the camera, into a small picture of numbers.
/// `readable [look|fair] [first-last] [repeats] [levels]`: look counts pictures (nobody is defeated), fair counts victories and
/// seconds. A team has as much power as the map tells, or some levels more. Places from 10 to 33 are the looks of the far isles,
/// whose bosses are the largest.
/// </summary>
internal static class ReadabilityBenchmark
{
    private const int EVERY = 6, MOST_SECONDS = 300;

    /// <summary>From this isle on, three bosses take turns.</summary>
    private const int ISLE = 3, ISLE_BOSSES = 3;

    /// <summary>The free part of the screen, between the rows of the HUD, from above.</summary>
    private const float TOP = 76 / 720f, BOTTOM = 572 / 720f;

    /// <summary>Their last stages, in which a boss waits.</summary>
    private static readonly DungeonID[] s_places =
    [
        DungeonID.forest1, DungeonID.water1, DungeonID.mountain1, DungeonID.cave1, DungeonID.grass2,
        DungeonID.forest2, DungeonID.mountain2, DungeonID.cave2, DungeonID.water2, DungeonID.special1,
    ];

    private static readonly int[][] s_teams = [[7, 4, 25], [2, 44, 61], [12, 33, 90], [18, 52, 73], [5, 39, 101]];

    public static void Run()
    {
        var words = Environment.GetCommandLineArgs().SkipWhile(static word => word != "readable").Skip(1).ToArray();
        var isFair = words.FirstOrDefault() == "fair";
        var range = words.ElementAtOrDefault(1)?.Split('-') ?? ["0", $"{s_places.Length - 1}"];
        var repeats = int.Parse(words.ElementAtOrDefault(2) ?? "1", CultureInfo.InvariantCulture);
        var more = int.Parse(words.ElementAtOrDefault(3) ?? "0", CultureInfo.InvariantCulture);
        var (waves, bosses) = (new Count(), new Count());
        var (won, seconds, battles) = (0, 0f, 0);
        for (var i = int.Parse(range[0], CultureInfo.InvariantCulture); i <= int.Parse(range[^1], CultureInfo.InvariantCulture); i++)
            for (var repeat = 0; repeat < repeats; repeat++)
            {
                var look = i - s_places.Length;
                var place = look < 0 ? s_places[i] : DungeonID.extra1;
                MonsterNo[] team = [.. s_teams[(i + repeat) % s_teams.Length].Select(static number => (MonsterNo)number)];
                using var host = new BattleHost(new GameHost());
                var stages = ResourceManager.instance.GetAsset<StageSettingDataSet>("datas_stage", "StageSettingDataSet");
                var stage = look < 0 ? stages.GetStageLevelList(place).Count - 1 : ISLE + (look + repeat) % ISLE_BOSSES;
                var level = FindLevel(team, stages.m_datas.Where(row => row.dungeonID == place).GroupBy(static row => row.stageLevel).ElementAt(stage).Last().m_enemyPower) + more;
                BattleHost.SetTeam(level, team);
                GameData.instance.savedata.flagWork.SetFlag(Flag.Battle_AutoSkill);
                Rng.Seed(repeat * 100 + i + 1);
                BattleEntrance.Enter(place, stage, isFair ? BattleInput.Option.None : BattleInput.Option.NotDead, Math.Max(0, look));
                host.game.WaitForScene(ScenePath.BATTLE_NORMAL_00);
                host.WaitForFight();
                var (wave, boss) = (new Count(), new Count());
                var frame = 0;
                for (; !host.battle.isFinished && frame < MOST_SECONDS * 60; frame++)
                {
                    if (frame % 30 == 0 && GameHost.Find("Canvas_window_text(Clone)") != null)
                        GameHost.Tap(new(640, 360));
                    GameHost.Step();
                    if (!isFair && frame % EVERY == 0 && host.battle is { isFinished: false } battle)
                        Look(battle, wave, boss);
                }
                battles++;
                seconds += frame / 60f;
                var isWon = host.battle.finishState == BattleManager.FinishState.Clear;
                won += isWon ? 1 : 0;
                Console.WriteLine($"{place}{(look < 0 ? "" : $" {stage},{look}")} {string.Join(',', team)} level {level}: {(isWon ? "won" : "lost")} after {frame / 60f:0} s, wave {host.battle.waveIndex}");
                if (isFair)
                    continue;
                Console.WriteLine($"  waves {wave}\n  boss  {boss}\n        {boss.pairs}");
                waves.Add(wave);
                bosses.Add(boss);
            }
        Console.WriteLine($"ALL {battles} battles, {won} won, {seconds / battles:0.0} s on average");
        if (!isFair)
            Console.WriteLine($"ALL waves {waves}\nALL boss  {bosses}\n    {bosses.pairs}");
    }

    /// <summary>At which the team has the power that the map tells, with nothing but itself.</summary>
    private static int FindLevel(MonsterNo[] team, int power)
    {
        var species = team.Select(static number => GameData.instance.glimbleDataManager.GetSpecies(number)).ToList();
        return Enumerable.Range(1, CreatureLimits.LevelMax).TakeWhile(level => species.Sum(one => one.hpBasis + one.attackBasis + (one.hpGrow + one.attackGrow) * level) < power).Count() + 1;
    }

    private static void Look(BattleManager battle, Count wave, Count boss)
    {
        if (!battle.formationManager.isActive || EngineCamera.main is not { } camera)
            return;
        var fighters = new List<Fighter>();
        foreach (var member in battle.formationManager.members)
            if (member.characterComponent.isAlive)
                fighters.Add(new(member.sceneObject, isTeam: true, isBoss: false));
        if (!fighters.Exists(static one => one.data.IsInAction() && Blackboard.instance.GetObjectData(one.data.targetGameObjectID)?.gameObject.layer == LayerIndex.Enemy))
            return;
        var targets = fighters.Select(static one => one.data.targetGameObjectID).ToHashSet();
        var bosses = battle.enemySpawnObjectManager.GetAliveEnemys(EnemySpawnObjectManager.SearchOption.OnlyBoss);
        foreach (var enemy in battle.enemySpawnObjectManager.GetAliveEnemys(EnemySpawnObjectManager.SearchOption.All))
            if (Blackboard.instance.GetObjectData(enemy.id) is { } data && data.IsAlive() && (data.IsInAction() || targets.Contains(enemy.id)))
                fighters.Add(new(enemy, isTeam: false, isBoss: bosses.Contains(enemy)));
        OutlinePicture.Draw(fighters, camera);
        foreach (var gauge in fighters.Select(static one => one.gauge).Where(static gauge => gauge is { isActiveAndEnabled: true, state: not Kelvo.Battle.UI.Gauge.State.Out }))
        {
            var area = ((RectTransform)gauge!.transform).screenRect;
            foreach (var one in fighters)
                one.isBehindGauge |= area.Contains(new Vector2(one.face.X, 1 - one.face.Y) * Screen.size);
        }
        (fighters.Exists(static one => one.isBoss) ? boss : wave).Add(fighters);
    }

    internal sealed class Fighter(SceneObject body, bool isTeam, bool isBoss)
    {
        public readonly bool isTeam = isTeam, isBoss = isBoss;
        public readonly BlackboardObjectData data = Blackboard.instance.GetObjectData(body.id)!;
        public readonly ModelRenderer[] models = [.. body.FindAll<ModelRenderer>().Where(static model => model.hasOutline && model.geometry is { bones.Length: > 1 })];
        public readonly Kelvo.Battle.UI.Gauge? gauge = body.Get<CharacterComponent>().hpGauge;
        /// <summary>The share of its box that a body fills, without ears and tail.</summary>
        private const float BODY = .8f;

        public bool isBehindGauge;

        /// <summary>Who is in front of it, and in how many cells.</summary>
        public readonly Dictionary<Fighter, int> hiders = [];

        public int all, seen, free, top = int.MaxValue, bottom = int.MinValue;

        /// <summary>The middle of the face in the picture, from above; whether another body is in front of it.</summary>
        public Vector2 face;
        public float faceDepth;
        public bool isFaceHidden;

        public string name => (isTeam ? "team " : isBoss ? "boss " : "") + body.Get<CharacterComponent>().parameter.monsterNo;
        /// <summary>The part of the body that stands in rocks, water or things.</summary>
        public float stuck
        {
            get
            {
                const int STEPS = 8;
                var (middle, half) = body.Get<CharacterComponent>().ground;
                var (inside, blocked) = (0, 0);
                for (var x = -STEPS; x <= STEPS; x++)
                    for (var z = -STEPS; z <= STEPS; z++)
                        if (new Vector2(x, z) / STEPS is var part && part.Length() <= BODY)
                        {
                            inside++;
                            blocked += Navigation.TrySample(new(middle.X + part.X * half.X, 0, middle.Y + part.Y * half.Y), .1f, out _) ? 0 : 1;
                        }
                return blocked / (float)inside;
            }
        }

        public float covered => all == 0 ? 0 : 1 - seen / (float)all;
        public float inside => all == 0 ? 0 : free / (float)all;
        public float height => all == 0 ? 0 : (bottom - top + 1) / (float)OutlinePicture.LINES;
        public float tint => models.Length == 0 ? 0 : models.Max(static model => model.skin.tint.a);
    }

    /// <summary>Sums over frames.</summary>
    private sealed class Count
    {
        private int m_frames, m_heaps, m_teamInside, m_bodies, m_coveredBodies, m_members, m_hiddenFaces, m_blank, m_bosses, m_heads, m_bossBlank, m_stuck, m_tinted, m_gauges, m_bossGauges;
        private readonly Dictionary<string, int> m_pairs = [];
        private double m_covered, m_teamCovered, m_height, m_bossHeight;

        public void Add(List<Fighter> fighters)
        {
            m_frames++;
            m_heaps += fighters.Exists(static one => one.covered > .2f) ? 1 : 0;
            m_teamInside += fighters.TrueForAll(static one => !one.isTeam || one.inside > .8f) ? 1 : 0;
            foreach (var one in fighters.Where(static one => one.covered > .2f))
                CollectionsMarshal.GetValueRefOrAddDefault(m_pairs, $"{one.hiders.MaxBy(static other => other.Value).Key.name} before {one.name}", out _)++;
            foreach (var one in fighters)
            {
                m_bodies++;
                m_covered += one.covered;
                m_coveredBodies += one.covered > .2f ? 1 : 0;
                m_hiddenFaces += one.isFaceHidden ? 1 : 0;
                m_blank += one.tint > .4f ? 1 : 0;
                m_tinted += one.tint > .1f ? 1 : 0;
                m_gauges += one.isBehindGauge ? 1 : 0;
                m_bossGauges += one.isBehindGauge && one.isBoss ? 1 : 0;
                if (one.isTeam)
                    (m_members, m_height, m_teamCovered) = (m_members + 1, m_height + one.height, m_teamCovered + one.covered);
                if (one.isBoss)
                {
                    m_bosses++;
                    m_stuck += one.stuck > .15f ? 1 : 0;
                    m_bossHeight += one.height;
                    m_bossBlank += one.tint > .4f ? 1 : 0;
                    m_heads += one.face.X is > 0 and < 1 && one.face.Y is > TOP and < BOTTOM ? 1 : 0;
                }
            }
        }

        public void Add(Count other)
        {
            m_frames += other.m_frames; m_heaps += other.m_heaps; m_teamInside += other.m_teamInside; m_bodies += other.m_bodies;
            m_coveredBodies += other.m_coveredBodies; m_members += other.m_members; m_hiddenFaces += other.m_hiddenFaces; m_blank += other.m_blank; m_tinted += other.m_tinted; m_gauges += other.m_gauges; m_bossGauges += other.m_bossGauges;
            m_bosses += other.m_bosses; m_stuck += other.m_stuck; m_heads += other.m_heads; m_bossBlank += other.m_bossBlank;
            foreach (var (pair, pictures) in other.m_pairs)
                CollectionsMarshal.GetValueRefOrAddDefault(m_pairs, pair, out _) += pictures;
            m_covered += other.m_covered; m_teamCovered += other.m_teamCovered; m_height += other.m_height; m_bossHeight += other.m_bossHeight;
        }

        /// <summary>Who covers whom by more than a fifth, most often first.</summary>
        public string pairs => string.Join(", ", m_pairs.OrderByDescending(static pair => pair.Value).Take(6).Select(pair => $"{pair.Key} {Share(pair.Value, m_frames)}"));

        public override string ToString() => m_frames == 0 ? "none" :
            $"{m_frames} pictures: heap {Share(m_heaps, m_frames)}, covered {Share(m_covered, m_bodies)} (team {Share(m_teamCovered, m_members)}), bodies covered {Share(m_coveredBodies, m_bodies)}, " +
            $"faces hidden {Share(m_hiddenFaces, m_bodies)}, team inside {Share(m_teamInside, m_frames)}, team {m_height / Math.Max(1, m_members) * 720:0} px, blank {Share(m_blank, m_bodies)} (tinted at all {Share(m_tinted, m_bodies)}), gauge on face {Share(m_gauges, m_bodies)}" +
            (m_bosses == 0 ? "" : $"; boss in rocks {Share(m_stuck, m_bosses)}, boss's face inside {Share(m_heads, m_bosses)}, {m_bossHeight / m_bosses * 720:0} px, blank {Share(m_bossBlank, m_bosses)}, gauge on face {Share(m_bossGauges, m_bosses)}");

        private static string Share(double part, double all) => $"{100 * part / Math.Max(1, all):0} %";
    }

    /// <summary>A picture of 256 x 144 cells with as much again around it, in which each body leaves its number.</summary>
    internal static class OutlinePicture
    {
        public const int LINES = 144;
        private const int COLUMNS = 256, WIDE = COLUMNS * 3, HIGH = LINES * 3;

        private static readonly float[] s_depths = new float[WIDE * HIGH];
        private static readonly sbyte[] s_nearest = new sbyte[WIDE * HIGH];

        /// <summary>A bit for each body that would be seen there if it were alone.</summary>
        private static readonly ulong[] s_there = new ulong[WIDE * HIGH];
        private static readonly int[] s_last = new int[WIDE * HIGH];
        private static int s_stamp;

        public static void Draw(List<Fighter> fighters, EngineCamera camera)
        {
            Array.Fill(s_depths, float.MaxValue);
            Array.Fill(s_nearest, (sbyte)-1);
            Array.Clear(s_there);
            var sight = camera.view * camera.projection;
            for (var i = 0; i < fighters.Count; i++)
            {
                s_stamp++;
                foreach (var model in fighters[i].models)
                    Draw(fighters[i], (sbyte)i, model, sight);
            }
            for (var cell = 0; cell < s_nearest.Length; cell++)
            {
                if (s_nearest[cell] is not (>= 0 and var number))
                    continue;
                fighters[number].seen++;
                for (var others = s_there[cell] & ~(1UL << number); others != 0; others &= others - 1)
                    CollectionsMarshal.GetValueRefOrAddDefault(fighters[BitOperations.TrailingZeroCount(others)].hiders, fighters[number], out _)++;
            }
            for (var i = 0; i < fighters.Count; i++)
            {
                var one = fighters[i];
                var (x, y) = ((int)(one.face.X * COLUMNS) + COLUMNS, (int)(one.face.Y * LINES) + LINES);
                one.isFaceHidden = x is >= 0 and < WIDE && y is >= 0 and < HIGH && s_nearest[y * WIDE + x] is var nearest && nearest >= 0 && nearest != i && s_depths[y * WIDE + x] < one.faceDepth;
            }
        }

        private static void Draw(Fighter one, sbyte number, ModelRenderer model, Matrix4x4 sight)
        {
            var geometry = model.geometry!;
            var rows = model.Pose()!.rows;
            var place = model.place * sight;
            var mesh = geometry.levels[Math.Min(1, geometry.levels.Length - 1)];
            var corners = Place(mesh, rows, place);
            for (var i = 0; i + 2 < mesh.indices.Length; i += 3)
                Fill(one, number, corners[mesh.indices[i]], corners[mesh.indices[i + 1]], corners[mesh.indices[i + 2]]);
            if (geometry.faces.Length == 0 || geometry.faces[^1].vertices.Length == 0)
                return;
            var face = Place(geometry.faces[^1], rows, place);
            var middle = face.Aggregate(Vector3.Zero, static (sum, corner) => sum + corner) / face.Length;
            one.face = new(middle.X / COLUMNS - 1, middle.Y / LINES - 1);
            one.faceDepth = middle.Z;
        }

        private static Vector3[] Place(ModelMesh mesh, Vector4[] rows, Matrix4x4 place)
        {
            var corners = new Vector3[mesh.vertices.Length];
            for (var i = 0; i < corners.Length; i++)
            {
                var vertex = mesh.vertices[i];
                var at = new Vector4(vertex.Position(mesh.reach), 1);
                var (x, y, z) = (Vector4.Zero, Vector4.Zero, Vector4.Zero);
                for (var j = 0; j < 4; j++)
                {
                    var (bone, share) = ((int)(vertex.bones >> j * 8 & 255) * 3, (vertex.weights >> j * 8 & 255) / 255f);
                    if (share == 0)
                        continue;
                    x += rows[bone] * share;
                    y += rows[bone + 1] * share;
                    z += rows[bone + 2] * share;
                }
                var seen = Vector4.Transform(new Vector4(Vector4.Dot(x, at), Vector4.Dot(y, at), Vector4.Dot(z, at), 1), place);
                corners[i] = new((seen.X / seen.W * .5f + .5f + 1) * COLUMNS, (.5f - seen.Y / seen.W * .5f + 1) * LINES, seen.W);
            }
            return corners;
        }

        private static void Fill(Fighter one, sbyte number, Vector3 a, Vector3 b, Vector3 c)
        {
            if (a.Z < 1 || b.Z < 1 || c.Z < 1)
                return;
            var area = (b.X - a.X) * (c.Y - a.Y) - (c.X - a.X) * (b.Y - a.Y);
            if (MathF.Abs(area) < 1e-6f)
                return;
            var (left, right) = (Math.Max(0, (int)MathF.Min(a.X, MathF.Min(b.X, c.X))), Math.Min(WIDE - 1, (int)MathF.Max(a.X, MathF.Max(b.X, c.X))));
            var (top, bottom) = (Math.Max(0, (int)MathF.Min(a.Y, MathF.Min(b.Y, c.Y))), Math.Min(HIGH - 1, (int)MathF.Max(a.Y, MathF.Max(b.Y, c.Y))));
            for (var y = top; y <= bottom; y++)
                for (var x = left; x <= right; x++)
                {
                    var (px, py) = (x + .5f, y + .5f);
                    var u = ((px - a.X) * (c.Y - a.Y) - (c.X - a.X) * (py - a.Y)) / area;
                    var v = ((b.X - a.X) * (py - a.Y) - (px - a.X) * (b.Y - a.Y)) / area;
                    if (u < 0 || v < 0 || u + v > 1)
                        continue;
                    var cell = y * WIDE + x;
                    if (s_last[cell] != s_stamp)
                    {
                        s_last[cell] = s_stamp;
                        one.all++;
                        (one.top, one.bottom) = (Math.Min(one.top, y), Math.Max(one.bottom, y));
                        var (sx, sy) = ((x - COLUMNS) / (float)COLUMNS, (y - LINES) / (float)LINES);
                        one.free += sx is >= 0 and < 1 && sy is > TOP and < BOTTOM ? 1 : 0;
                    }
                    s_there[cell] |= 1UL << number;
                    var depth = a.Z + (b.Z - a.Z) * u + (c.Z - a.Z) * v;
                    if (depth >= s_depths[cell])
                        continue;
                    s_depths[cell] = depth;
                    s_nearest[cell] = number;
                }
        }
    }
}
