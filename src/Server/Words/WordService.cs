namespace Server.Words;

using System.Net;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

/// <summary>Plain questions that are sent like the forms of a web page: which country this is, and whether names may be used.</summary>
internal sealed class WordService(string country, WordCheck words)
{
    private const int MAX_TEXTS = 20;

    private static readonly JsonSerializerOptions s_options = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private sealed record Place(string country);
    private sealed record Verdicts(IReadOnlyList<Verdict> results);
    private sealed record Verdict(string rejectedBy, string text);

    /// <summary>Null if the path is none of these.</summary>
    public ServerReply? Answer(string path, byte[] form) => path switch
    {
        "/api/location/v1/estimate_country" => Write(new Place(country)),
        "/api/badword/v1/check_word" => Check(Read(form)),
        _ => null,
    };

    private ServerReply Check(ILookup<string, string> fields)
    {
        if (fields["text"].Count() > MAX_TEXTS)
            return new(400, []);
        var lists = fields["wordlist"].SelectMany(static names => names.Split(',')).Distinct().ToArray();
        return Write(new Verdicts([.. fields["text"].Select(text => new Verdict(words.FindRejecting(text, lists), text))]));
    }

    private static ServerReply Write<T>(T record) => new(200, JsonSerializer.SerializeToUtf8Bytes(record, s_options));

    private static ILookup<string, string> Read(byte[] form) => Encoding.UTF8.GetString(form)
        .Split('&', StringSplitOptions.RemoveEmptyEntries)
        .Select(static field => field.Split('=', 2))
        .ToLookup(static pair => WebUtility.UrlDecode(pair[0]), static pair => pair.Length > 1 ? WebUtility.UrlDecode(pair[1]) : "");
}
