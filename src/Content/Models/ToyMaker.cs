namespace Content.Models;

using Engine;

/// <summary>From a description to the bytes in the bundle.</summary>
public static class ToyMaker
{
    public static byte[] Make(Toy toy, string motions, string motionsFile)
    {
        Mesher.Build(toy);
        return ModelFile.Write(ToyModel.Of(toy, MotionScript.Read(motions, motionsFile)));
    }
}
