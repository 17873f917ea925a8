namespace Kelvo.Network.API;

using System.Buffers.Binary;
using System.Text;

// What a message to the game server and its reply look like on the way.
public abstract partial class ApiBase
{
    /// <summary>The public fields of a request are what is sent.</summary>
    public abstract class ApiRequestBase(ApiId i_ApiId, bool i_RequestEncrypt, bool i_ResponseEncrypt)
    {
        private bool m_ResponseVerifyWithSignagure;
        private byte[]? m_AdditionalBinary;

        public ApiId GetApiId() => i_ApiId;
        public bool GetRequestEncrypt() => i_RequestEncrypt;
        public bool GetResponseEncrypt() => i_ResponseEncrypt;

        /// <summary>A good reply is signed with the server's own key: before there is any other, only that proves who sent it.</summary>
        public bool GetSucceedResponseVerifyWithSignature() => m_ResponseVerifyWithSignagure;
        public void SetSucceedResponseVerifyWithSignature(bool flag) => m_ResponseVerifyWithSignagure = flag;

        public byte[]? GetAdditionalBinary() => m_AdditionalBinary;
        public void SetAdditionalBinary(byte[]? bytes) => m_AdditionalBinary = bytes;

        public string GetJson() => PlainJson.Write(this);

        /// <summary>The lengths of what follows.</summary>
        public byte[] GetHeader()
        {
            var header = new byte[m_AdditionalBinary == null ? 4 : 8];
            BinaryPrimitives.WriteInt32LittleEndian(header, Encoding.UTF8.GetByteCount(GetJson()));
            if (m_AdditionalBinary != null)
                BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(4), m_AdditionalBinary.Length);
            return header;
        }
    }

    /// <summary>The public fields of a reply are read from what the server sends. Only those of a good one are set.</summary>
    public abstract class ApiResponseBase
    {
        private ResponseCode m_ResponseCode;
        private byte[]? m_AdditionalBinary;

        public ResponseCode GetResponseCode() => m_ResponseCode;
        public void SetResponseCode(ResponseCode code) => m_ResponseCode = code;
        public byte[]? GetAdditionalBinary() => m_AdditionalBinary;
        public void SetAdditionalBinary(byte[]? bytes) => m_AdditionalBinary = bytes;

        /// <summary>For what has to be worked out once the fields are there.</summary>
        public virtual void Setup() { }
    }

    public sealed class RequestBuilder<TReq> where TReq : ApiRequestBase
    {
        public string? a; // version of the game
        public string? b; // access key
        public string? c; // header
        public string? d; // the request itself
        public string? e; // its binary part
        public int f;

        public RequestBuilder(TReq i_Req)
        {
            byte[]?[] parts = [i_Req.GetHeader(), Encoding.UTF8.GetBytes(i_Req.GetJson()), i_Req.GetAdditionalBinary()];
            var access = EncryptionUtil.GetAccessKey();
            if (i_Req.GetRequestEncrypt())
                parts = EncryptionUtil.Encrypt(parts);
            else if (access != null)
                access = EncryptionUtil.EncryptWithRSA(access);
            a = Device.info.version;
            b = Encode(access);
            c = Encode(parts[0]);
            d = Encode(parts[1]);
            e = Encode(parts[2]);
            f = (int)i_Req.GetApiId();
        }

        private static string? Encode(byte[]? part) => part == null ? null : Convert.ToBase64String(part);
    }

    public sealed class ResponseBuilder<TResp> where TResp : ApiResponseBase, new()
    {
        private const int HEADER_LENGTH = 12;

        public string? a; // response code
        public string? b; // header
        public string? c; // the reply itself
        public string? d; // its binary part
        public string? e; // proof of c
        public string? f; // proof of d

        /// <summary>The reply, once it is certain that it comes from the server and is whole.</summary>
        /// <param name="key">The one with which the request was encrypted, if another is in force by now.</param>
        public TResp GetParsedParam(bool i_Encrypted, bool i_VerifyWithSignature, byte[]? key = null)
        {
            var code = (ResponseCode)int.Parse(a!);
            var isGood = code == ResponseCode.SUCCESS;
            byte[]?[] parts = [Convert.FromBase64String(b!), Convert.FromBase64String(c!), string.IsNullOrEmpty(d) ? null : Convert.FromBase64String(d)];
            if (isGood && i_Encrypted)
                parts = EncryptionUtil.Decrypt(parts, key ?? EncryptionUtil.GetEncryptKey(), EncryptionUtil.GetInitialVector());
            var (header, json, binary) = (parts[0]!, parts[1]!, parts[2]);

            Func<byte[]?, string?, bool> isProven = isGood && i_VerifyWithSignature ? EncryptionUtil.VerifyWithRSASignature : EncryptionUtil.VerifyWithHashSHA256;
            if (!AreLengthsRight(header, json, binary) || !isProven(json, e) || !isProven(binary, f))
                code = ResponseCode.VERIFY_ERROR;

            var reply = code == ResponseCode.SUCCESS ? PlainJson.Read<TResp>(Encoding.UTF8.GetString(json)) : new();
            reply.SetResponseCode(code);
            if (code != ResponseCode.SUCCESS)
                return reply;
            reply.SetAdditionalBinary(binary);
            reply.Setup();
            return reply;
        }

        /// <summary>Both lengths are mixed with a number that comes last.</summary>
        private static bool AreLengthsRight(byte[] header, byte[] json, byte[]? binary)
        {
            if (header.Length != HEADER_LENGTH)
                return false;
            var mask = Word(2);
            return (Word(0) ^ mask) == json.Length && (binary == null || (Word(1) ^ mask) == binary.Length);

            uint Word(int index) => BinaryPrimitives.ReadUInt32LittleEndian(header.AsSpan(index * 4));
        }
    }
}
