namespace Content.Cache;

using System.Reflection;
using System.Reflection.Emit;

/// <summary>Takes compiled methods apart.</summary>
internal static class CodeReader
{
    private static readonly OpCode[] s_short = new OpCode[256], s_long = new OpCode[256];

    /// <param name="start">Where it begins in the method.</param>
    /// <param name="operand">Where its operand begins.</param>
    public readonly record struct Instruction(int start, OpCode code, int operand, int operandLength);

    static CodeReader()
    {
        foreach (var field in typeof(OpCodes).GetFields(BindingFlags.Public | BindingFlags.Static))
        {
            var code = (OpCode)field.GetValue(null)!;
            (code.Size == 1 ? s_short : s_long)[code.Value & 0xFF] = code;
        }
    }

    public static IEnumerable<Instruction> Read(byte[] il)
    {
        for (var at = 0; at < il.Length;)
        {
            var code = il[at] == 0xFE ? s_long[il[at + 1]] : s_short[il[at]];
            var instruction = new Instruction(at, code, at + code.Size, LengthOf(code.OperandType, il, at + code.Size));
            yield return instruction;
            at = instruction.operand + instruction.operandLength;
        }
    }

    private static int LengthOf(OperandType operand, byte[] il, int at) => operand switch
    {
        OperandType.InlineNone => 0,
        OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
        OperandType.InlineVar => 2,
        OperandType.InlineI8 or OperandType.InlineR => 8,
        OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(il, at),
        _ => 4,
    };
}
