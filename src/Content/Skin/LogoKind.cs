namespace Content.Skin;

using Content.Pictures;
using Content.Text;
using Kelvo.Config;
using SkiaSharp;

/// <summary>"logo:", followed by the game's name in each language: "English: { letters: Pipkin, tag: Isle }". Each becomes a sprite of its own texture.</summary>
[Kind("logo")]
internal sealed class LogoKind : ContentKind
{
    private sealed class Name
    {
        /// <summary>Sewn large.</summary>
        public string letters = "";

        /// <summary>On the cloth beside them.</summary>
        public string tag = "";

        /// <summary>The tag is read before the letters.</summary>
        public bool isTagFirst;

        /// <summary>The font file, below content/fonts.</summary>
        public string font = "latin";
    }

    public override void Compile(ContentFile file, ContentBuild build)
    {
        foreach (var (key, value) in ((FieldsNode)build.Yaml(file.path)).fields.Skip(1))
        {
            if (!Enum.TryParse<Language>(key.text, out _))
                build.Error(key.place, "UnknownLanguage", $"'{key.text}' is no language. There are {string.Join(", ", Enum.GetNames<Language>().Skip(1))}.");
            var name = (Name)build.Read(value, typeof(Name));
            using var face = SKTypeface.FromData(SKData.CreateCopy(build.Bytes($"fonts/{name.font}.ttf")));
            var sprite = $"{file.name}_{key.text}";
            var atlas = new Atlas(build, file.bundle, sprite);
            atlas.Draw(sprite, Logo.WIDTH, Logo.HEIGHT, canvas =>
            {
                canvas.Translate(Logo.WIDTH / 2, name.isTagFirst ? Logo.BASE_LINE_BELOW_TAG : Logo.BASE_LINE);
                new Logo(new(canvas, build, key.place), face).Sew(name.letters, name.tag, name.isTagFirst);
            }, key.place);
            atlas.Finish();
        }
    }
}
