namespace Content.Models;

using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Engine;

/// <summary>
/// Keeps finished shapes beside the compiler, so that only what has changed is made anew: its own text, the movements, or the
/// code that makes models.
/// </summary>
public static class ToyStore
{
    private static readonly string s_folder = Path.Combine(AppContext.BaseDirectory, "models");
    private static readonly string s_code = $"{typeof(ToyStore).Module.ModuleVersionId} {ModelFile.VERSION}";

    private static readonly ConcurrentDictionary<string, Lazy<byte[]>> s_shapes = [];

    /// <summary>Who asks for a shape that is being made waits for it.</summary>
    /// <param name="text">Everything on which the result depends.</param>
    /// <param name="make">Makes the shape.</param>
    public static byte[] Get(string text, Func<byte[]> make) => s_shapes.GetOrAdd(text, _ => new(() => ReadOrMake(text, make))).Value;

    private static byte[] ReadOrMake(string text, Func<byte[]> make)
    {
        var file = Path.Combine(s_folder, Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(s_code + text)))[..32]);
        if (File.Exists(file))
            return File.ReadAllBytes(file);
        var made = make();
        Directory.CreateDirectory(s_folder);
        // Aside and renamed: another build may be reading at this moment.
        var aside = $"{file}.{Environment.ProcessId}";
        File.WriteAllBytes(aside, made);
        File.Move(aside, file, overwrite: true);
        return made;
    }
}
