/*
 * Works out a toy's colours and face settings from its colour list and the text options in
 * toy.face, for either the usual or the rare look, with a default for each option left out.
 */
namespace Content.Models;

using System.Numerics;
using Engine;

/// <summary>Colours and face of a toy as the game needs them.</summary>
public static class ToyLook
{
    public static ModelLook Of(Toy toy, bool isRare)
    {
        // An option such as 6A4A3A/2A1C2B gives its first colour to the usual look and its last to
        // the rare one; a single colour serves both.
        Color Pair(string name, string otherwise)
        {
            // Both halves are parsed whichever is wanted, so a bad rare colour is noticed on the
            // usual look, too.
            var pair = Array.ConvertAll(toy.face.GetValueOrDefault(name, otherwise).Split('/'), Colour.FromHex);
            return ToColor(pair[isRare ? ^1 : 0]);
        }
        float Number(string name, float otherwise) => toy.face.TryGetValue(name, out var text) ? WrittenLine.Parse(text) : otherwise;
        T Choice<T>(string name) where T : struct, Enum => toy.face.TryGetValue(name, out var text) ? WrittenLine.Choice<T>(text) : default;

        return new ModelLook
        {
            colors = [.. toy.colours.Select(colour => new ModelColor(ToColor(isRare ? colour.rare : colour.usual), colour.softness, colour.gloss, colour.glow))],
            iris = Pair("iris", "6A4A3A"),
            ink = Pair("ink", "2A1C2B"),
            white = Pair("white", "FFFBF2"),
            tongue = Pair("tongue", "F0788A"),
            cheek = Pair("cheek", "F2867A"),
            eyes = Choice<EyeShape>("eyes"),
            mouth = Choice<MouthShape>("mouth"),
            irisSize = Number("size", .66f),
            slit = Number("slit", 0),
            lid = Number("lid", 0),
            frown = Number("frown", 0),
        };
    }

    private static Color ToColor(Vector3 colour) => new(colour.X, colour.Y, colour.Z);
}
