namespace Content.Models;

using System.Numerics;
using Engine;
using static System.MathF;

/// <summary>Pictures by which a toy is judged before it goes in, and the ones that menus show.</summary>
public sealed class Sheets(IReadOnlyList<MotionScript> motions)
{
    private static readonly (uint top, uint bottom)[] m_grounds = [(0xFFDEB8, 0xF0987C), (0xEEDAF7, 0xA682CC), (0xC4E2F7, 0x7496D6), (0xD0EAC4, 0x76B292)];

    /// <summary>One picture in a cell of a sheet.</summary>
    public sealed record Cell(Toy toy, string motion = "IDLE", float part = .1f, float turn = 24, bool isRare = false)
    {
        public bool isShapeOnly;
        public float distance = 1;          // 3 shows it as small as in the game
        public int level = -1;              // of detail; -1 the whole skin
    }

    /// <summary>A creature from all sides, in its rare colours, as a black shape, and as small as it is in the game.</summary>
    public static Cell[] Study(Toy toy) =>
    [
        new(toy), new(toy, turn: 0), new(toy, turn: 90), new(toy, turn: 180),
        new(toy, isRare: true), new(toy, "ATTACK", .5f, -35), new(toy) { isShapeOnly = true }, new(toy, "MOVE", .25f, 35) { distance = 3, level = 2 },
    ];

    public byte[] Draw(IReadOnlyList<Cell> cells, int columns, int cellWidth, int cellHeight, int fineness = 3)
    {
        var rows = (cells.Count + columns - 1) / columns;
        var sheet = new byte[columns * cellWidth * rows * cellHeight * 4];
        Parallel.For(0, cells.Count, i =>
        {
            int column = i % columns, row = i / columns;
            var ground = cells[i].isShapeOnly ? (0xFFFFFFu, 0xFFFFFFu) : m_grounds[(column + row * 2) % 4];
            using var studio = Draw(cells[i], cellWidth, cellHeight, fineness);
            var picture = studio.Develop(ToVector(ground.Item1), ToVector(ground.Item2));
            for (var y = 0; y < cellHeight; y++)
                Array.Copy(picture, y * cellWidth * 4, sheet, ((row * cellHeight + y) * columns + column) * cellWidth * 4, cellWidth * 4);
        });
        return sheet;
    }

    public Studio Draw(Cell cell, int width, int height, int fineness)
    {
        var (toy, sitter) = (cell.toy, Sit(cell));
        var studio = new Studio(width, height, fineness);
        var room = Max(Max(toy.max.Y + Lift(toy), 2 * Max(toy.max.X, -toy.min.X)), 1.6f * toy.max.Z) * 1.04f * cell.distance;
        studio.Look(new(0, room * .92f, room * 3.2f), new(0, room * (cell.distance > 1 ? .3f : .47f), 0), 24);
        studio.Draw([sitter], new(0, toy.max.Y * .5f, 0), (toy.max - toy.min).Length() * .6f);
        return studio;
    }

    /// <summary>What flies in the game has no foot on the ground.</summary>
    private static float Lift(Toy toy) => toy.isProp && toy.min.Y < -.2f ? -toy.min.Y : 0;

    private Sitter Sit(Cell cell)
    {
        var toy = cell.toy;
        var place = Matrix4x4.CreateRotationY(cell.turn * PI / 180) * Matrix4x4.CreateTranslation(0, Lift(toy), 0);
        var body = cell.level < 0 ? toy.skin : toy.levels[cell.level];
        if (toy.isProp)
            return new(body, ToyLook.Of(toy, cell.isRare), place) { hasOutline = false, isShapeOnly = cell.isShapeOnly };
        var pose = new ModelPose([.. toy.bones.Select(bone => new ModelBone(bone.name, bone.parent, bone.position))]);
        if (motions.FirstOrDefault(motion => motion.name == cell.motion) is { } script)
            new MotionBaker(toy).Bake(script).Apply(pose, cell.part);
        pose.Solve();
        return new(body, ToyLook.Of(toy, cell.isRare), place) { pose = pose, face = toy.faces.FirstOrDefault(), faceParts = toy.faceParts.Count, isShapeOnly = cell.isShapeOnly };
    }

    private static Vector3 ToVector(uint colour) => new Vector3(colour >> 16 & 255, colour >> 8 & 255, colour & 255) / 255;
}
