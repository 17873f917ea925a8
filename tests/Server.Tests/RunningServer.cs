/*
 * Starts the server as a child process, waits until it listens, and reads the card it has left in
 * the data folder. The port comes from the program's output, since the system picks it. Post then
 * carries the bytes of a SmallGame over HTTPS, and Dispose kills the process.
 */
namespace Server.Tests;

using System.Diagnostics;
using System.Security.Cryptography;
using System.Text.RegularExpressions;

/// <summary>The program as its operator starts it, on any free port.</summary>
internal sealed class RunningServer : IDisposable
{
    private readonly Process m_program;
    private readonly HttpClient m_http;

    /// <param name="log">A file for what goes wrong.</param>
    public RunningServer(string folder, string? log = null)
    {
        string[] command = ["dotnet", Path.Combine(AppContext.BaseDirectory, "PipkinIsleServer.dll"), "--data", folder, "--port", "0"];
        // The empty argument becomes $0 and the rest "$@". Through exec the server replaces the
        // shell, so Kill hits the server itself.
        if (log != null)
            command = ["/bin/sh", "-c", $"exec \"$@\" 2> {log}", "", .. command];
        m_program = Process.Start(new ProcessStartInfo(command[0], command[1..]) { RedirectStandardOutput = true })!;
        var output = "";
        // The loop also ends when the output does, so a program that fails to start does not block
        // it.
        while (!output.Contains("Listening") && m_program.StandardOutput.ReadLine() is { } line)
            output += line + "\n";
        card = ServerCard.Read(File.ReadAllBytes(Path.Combine(folder, "server-card.json"))) with { address = $"https://localhost:{Regex.Match(output, "port ([0-9]+)").Groups[1]}" };
        // The certificate counts by its SHA-256 hash in the card; complaints about its issuer or
        // name are ignored.
        m_http = new(new SocketsHttpHandler
        {
            SslOptions = { RemoteCertificateValidationCallback = (_, certificate, _, _) => certificate!.GetCertHashString(HashAlgorithmName.SHA256) == card.certificate },
        });
    }

    public ServerCard card { get; }

    public ServerReply Post(string path, byte[] body)
    {
        using var reply = m_http.PostAsync(card.address + path, new ByteArrayContent(body)).GetAwaiter().GetResult();
        return new((int)reply.StatusCode, reply.Content.ReadAsByteArrayAsync().GetAwaiter().GetResult());
    }

    /// <summary>Without a goodbye, as a power cut would.</summary>
    public void Dispose()
    {
        m_http.Dispose();
        m_program.Kill();
        // Kill does not wait, and the next server needs the folder free.
        m_program.WaitForExit();
        m_program.Dispose();
    }
}
