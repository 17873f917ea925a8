namespace Content.Publishing;

using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;

/// <summary>
/// Seals a folder that macOS opens as an app, on any system: the program gets a signature without a certificate that names all
/// other files, so that a download is only called unknown, not damaged.
/// </summary>
internal static class MacSeal
{
    private const int PAGE = 4096;

    /// <summary>What is a resource and what is code of its own, as macOS expects it in every app.</summary>
    private const string RULES = """
        	<key>rules</key>
        	<dict>
        		<key>^Resources/</key><true/>
        		<key>^Resources/.*\.lproj/</key><dict><key>optional</key><true/><key>weight</key><real>1000</real></dict>
        		<key>^Resources/.*\.lproj/locversion.plist$</key><dict><key>omit</key><true/><key>weight</key><real>1100</real></dict>
        		<key>^Resources/Base\.lproj/</key><dict><key>weight</key><real>1010</real></dict>
        		<key>^version.plist$</key><true/>
        	</dict>
        	<key>rules2</key>
        	<dict>
        		<key>.*\.dSYM($|/)</key><dict><key>weight</key><real>11</real></dict>
        		<key>^(.*/)?\.DS_Store$</key><dict><key>omit</key><true/><key>weight</key><real>2000</real></dict>
        		<key>^(Frameworks|SharedFrameworks|PlugIns|Plug-ins|XPCServices|Helpers|MacOS|Library/(Automator|Spotlight|LoginItems))/</key><dict><key>nested</key><true/><key>weight</key><real>10</real></dict>
        		<key>^.*</key><true/>
        		<key>^.*\.lproj/</key><dict><key>optional</key><true/><key>weight</key><real>1000</real></dict>
        		<key>^.*\.lproj/locversion.plist$</key><dict><key>omit</key><true/><key>weight</key><real>1100</real></dict>
        		<key>^Base\.lproj/</key><dict><key>weight</key><real>1010</real></dict>
        		<key>^Info\.plist$</key><dict><key>omit</key><true/><key>weight</key><real>20</real></dict>
        		<key>^PkgInfo$</key><dict><key>omit</key><true/><key>weight</key><real>20</real></dict>
        		<key>^Resources/</key><dict><key>weight</key><real>20</real></dict>
        		<key>^Resources/.*\.lproj/</key><dict><key>optional</key><true/><key>weight</key><real>1000</real></dict>
        		<key>^Resources/.*\.lproj/locversion.plist$</key><dict><key>omit</key><true/><key>weight</key><real>1100</real></dict>
        		<key>^Resources/Base\.lproj/</key><dict><key>weight</key><real>1010</real></dict>
        		<key>^[^/]+$</key><dict><key>nested</key><true/><key>weight</key><real>10</real></dict>
        		<key>^embedded\.provisionprofile$</key><dict><key>weight</key><real>20</real></dict>
        		<key>^version\.plist$</key><dict><key>weight</key><real>20</real></dict>
        	</dict>
        """;

    /// <param name="contents">The folder "Contents" of the app, with Info.plist, Resources, and in MacOS only code.</param>
    public static void Set(string contents)
    {
        var info = File.ReadAllText(Path.Combine(contents, "Info.plist"));
        string Find(string key) => Regex.Match(info, $"<key>{key}</key>\\s*<string>(.*?)</string>") is { Success: true } found ? found.Groups[1].Value
            : throw new InvalidDataException($"Info.plist lacks {key}.");
        var (program, identifier) = (Find("CFBundleExecutable"), Find("CFBundleIdentifier"));
        var listed = Directory.EnumerateFiles(contents, "*", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(contents, file).Replace('\\', '/'))
            .Where(file => file != "Info.plist" && file != $"MacOS/{program}" && !file.StartsWith("_CodeSignature/", StringComparison.Ordinal)).Order(StringComparer.Ordinal).ToList();
        var (old, files) = (new StringBuilder(), new StringBuilder());
        foreach (var file in listed)
        {
            var bytes = File.ReadAllBytes(Path.Combine(contents, file));
            if (file.StartsWith("MacOS/", StringComparison.Ordinal))
            {
                var hash = new MachFile(bytes).codeHash;
                files.Append($"\t\t<key>{file}</key><dict><key>cdhash</key><data>{Convert.ToBase64String(hash)}</data><key>requirement</key><string>cdhash H\"{Convert.ToHexStringLower(hash)}\"</string></dict>\n");
                continue;
            }
#pragma warning disable CA5350 // Old systems ask for it; newer ones go by the list below.
            old.Append($"\t\t<key>{file}</key><data>{Convert.ToBase64String(SHA1.HashData(bytes))}</data>\n");
#pragma warning restore CA5350
            files.Append($"\t\t<key>{file}</key><dict><key>hash2</key><data>{Convert.ToBase64String(SHA256.HashData(bytes))}</data></dict>\n");
        }
        var seal = Encoding.UTF8.GetBytes($"""
            <?xml version="1.0" encoding="UTF-8"?>
            <!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
            <plist version="1.0">
            <dict>
            	<key>files</key>
            	<dict>
            {old}	</dict>
            	<key>files2</key>
            	<dict>
            {files}	</dict>
            {RULES}
            </dict>
            </plist>

            """);
        Directory.CreateDirectory(Path.Combine(contents, "_CodeSignature"));
        File.WriteAllBytes(Path.Combine(contents, "_CodeSignature", "CodeResources"), seal);
        var path = Path.Combine(contents, "MacOS", program);
        File.WriteAllBytes(path, new MachFile(File.ReadAllBytes(path)).Sign(identifier, Encoding.UTF8.GetBytes(info), seal));
    }

    /// <summary>A program or library for macOS that has been signed before, so that it has a place for a signature at its end.</summary>
    private sealed class MachFile
    {
        private const uint MAGIC = 0xFEEDFACF, SEGMENT = 0x19, SIGNATURE = 0x1D;
        private const uint SUPER_BLOB = 0xFADE0CC0, CODE_DIRECTORY = 0xFADE0C02, REQUIREMENTS = 0xFADE0C01, CERTIFICATES = 0xFADE0B01;
        private const int CERTIFICATES_SLOT = 0x10000, HASH = 32;

        private readonly byte[] m_bytes;
        private readonly int m_signature, m_text, m_links;

        public MachFile(byte[] bytes)
        {
            m_bytes = bytes;
            if (Get(0) != MAGIC)
                throw new InvalidDataException("This is no program for macOS with 64 bits.");
            for (var (at, left) = (32, Get(16)); left > 0; left--, at += (int)Get(at + 4))
                if (Get(at) == SIGNATURE)
                    m_signature = at;
                else if (Get(at) == SEGMENT)
                    switch (Encoding.ASCII.GetString(bytes, at + 8, 16).TrimEnd('\0'))
                    {
                        case "__TEXT": m_text = at; break;
                        case "__LINKEDIT": m_links = at; break;
                    }
            if (m_signature == 0)
                throw new InvalidDataException("A program for macOS has to be signed when it is built.");
        }

        /// <summary>By which others know this code: the start of the hash over the list of its pages.</summary>
        public byte[] codeHash
        {
            get
            {
                var blobs = m_bytes.AsSpan((int)Get(m_signature + 8));
                for (var i = 0; i < BinaryPrimitives.ReadInt32BigEndian(blobs[8..]); i++)
                    if (BinaryPrimitives.ReadInt32BigEndian(blobs[(12 + 8 * i)..]) == 0)
                    {
                        var directory = blobs[BinaryPrimitives.ReadInt32BigEndian(blobs[(16 + 8 * i)..])..];
                        return SHA256.HashData(directory[..BinaryPrimitives.ReadInt32BigEndian(directory[4..])])[..20];
                    }
                throw new InvalidDataException("A signature lacks its list of pages.");
            }
        }

        public byte[] Sign(string identifier, byte[] info, byte[] resources)
        {
            const int HEAD = 88, SPECIAL = 3;
            var (end, name) = ((int)Get(m_signature + 8), Encoding.ASCII.GetBytes(identifier + '\0'));
            var pages = (end + PAGE - 1) / PAGE;
            var hashes = HEAD + name.Length + SPECIAL * HASH;
            byte[] requirements = [.. Big(REQUIREMENTS, 12, 0)], certificates = [.. Big(CERTIFICATES, 8)];
            var directory = new byte[hashes + pages * HASH];
            var index = 12 + 3 * 8;
            var length = index + directory.Length + requirements.Length + certificates.Length;

            // The program says itself how long its signature is, and the hashes of its pages cover that.
            var links = BitConverter.ToInt64(m_bytes, m_links + 40);
            BitConverter.TryWriteBytes(m_bytes.AsSpan(m_signature + 12), length);
            BitConverter.TryWriteBytes(m_bytes.AsSpan(m_links + 48), end + length - links);
            BitConverter.TryWriteBytes(m_bytes.AsSpan(m_links + 32), (end + length - links + 0x3FFF) & ~0x3FFFL);

            // Version 2.4, without certificate; hashes are SHA-256 over pages of 2 to the 12th bytes.
            Big(CODE_DIRECTORY, (uint)directory.Length, 0x20400, 2, (uint)hashes, HEAD, SPECIAL, (uint)pages, (uint)end, 0x2002000C).CopyTo(directory, 0);
            BinaryPrimitives.WriteInt64BigEndian(directory.AsSpan(64), BitConverter.ToInt64(m_bytes, m_text + 40));
            BinaryPrimitives.WriteInt64BigEndian(directory.AsSpan(72), BitConverter.ToInt64(m_bytes, m_text + 48));
            BinaryPrimitives.WriteInt64BigEndian(directory.AsSpan(80), 1); // the program itself, no library
            name.CopyTo(directory, HEAD);
            SHA256.HashData(resources).CopyTo(directory, hashes - 3 * HASH);
            SHA256.HashData(requirements).CopyTo(directory, hashes - 2 * HASH);
            SHA256.HashData(info).CopyTo(directory, hashes - HASH);
            for (var page = 0; page < pages; page++)
                SHA256.HashData(m_bytes.AsSpan(page * PAGE, Math.Min(PAGE, end - page * PAGE))).CopyTo(directory, hashes + page * HASH);

            return
            [
                .. m_bytes.AsSpan(0, end),
                .. Big(SUPER_BLOB, (uint)length, 3, 0, (uint)index, 2, (uint)(index + directory.Length), CERTIFICATES_SLOT, (uint)(length - certificates.Length)),
                .. directory, .. requirements, .. certificates,
            ];
        }

        private uint Get(int at) => BitConverter.ToUInt32(m_bytes, at);

        private static byte[] Big(params ReadOnlySpan<uint> numbers)
        {
            var bytes = new byte[4 * numbers.Length];
            for (var i = 0; i < numbers.Length; i++)
                BinaryPrimitives.WriteUInt32BigEndian(bytes.AsSpan(4 * i), numbers[i]);
            return bytes;
        }
    }
}
