/*
 * Draws one sprite for each row of the skill table onto a shared atlas, and does nothing when the
 * table doesn't exist. The rows are drawn in parallel, each with a needle of its own, and the
 * atlas is finished only after all of them.
 */
namespace Content.Skin;

using Content.Pictures;
using Content.Skills;
using Kelvo.Glimble;
using SkiaSharp;
using Type = Kelvo.Glimble.Type;

/// <summary>A tile for each skill: its white sign on the colour of its element.</summary>
internal sealed class SkillPictures : DerivedContent
{
    private const string SKILLS = "datas_skill/skills.csv";
    private const float SIZE = 66, RADIUS = 21, PIXELS_PER_UNIT = 1.5f;

    public override void Build(ContentBuild build)
    {
        if (!build.Exists(SKILLS))
            return;
        var atlas = new Atlas(build, "textures_skillicons", "Skills", PIXELS_PER_UNIT);
        build.Rows<SkillRow>(SKILLS).AsParallel().ForAll(skill => atlas.Draw($"button_skill_{skill.icon}", SIZE, SIZE, canvas =>
        {
            var needle = new Needle(canvas, build, build.PlaceOf(skill));
            needle.Tile(SKRect.Create(SIZE, SIZE), Cloth.Of(Palette.Vivid(ColorOf(skill.element))), RADIUS, $"game-icons/{skill.icon}");
        }, build.PlaceOf(skill)));
        atlas.Finish();
    }

    public static SKColor ColorOf(Type element)
    {
        var color = GlimbleDataManager.GetTypeColor(element);
        // Channels from 0 to 1 become bytes, cut off rather than rounded: 0.5 gives 127. The alpha
        // is dropped, so the colour is opaque.
        return new((byte)(color.r * 255), (byte)(color.g * 255), (byte)(color.b * 255));
    }
}
