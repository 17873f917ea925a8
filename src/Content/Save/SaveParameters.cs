namespace Content.Save;

using System.Text;
using Engine;

/// <summary>
/// The parameters of saves and server messages, each at its offset. The keys of the game server are left as zeros: they are
/// secret, and the server that runs beside the game makes its own.
/// </summary>
public sealed class SaveParameters : DerivedContent
{
    private const string PATH = "bytes_sp_addition/parameters.csv";
    private const int LENGTH = 2164;

    public override void Build(ContentBuild build)
    {
        if (!build.Exists(PATH))
            return;
        var bytes = new byte[LENGTH];
        foreach (var row in build.Rows<Row>(PATH))
        {
            byte[] value = [.. Encoding.ASCII.GetBytes(row.text), .. Convert.FromHexString(row.hex)];
            value.CopyTo(bytes, row.offset);
        }
        build.Add<TextAsset>("bytes_sp_addition", "parameters", bytes, new(PATH));
    }

    public sealed class Row
    {
        public int offset;
        public string text = "";
        public string hex = "";
    }
}
