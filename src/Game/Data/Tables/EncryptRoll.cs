using System.Runtime.CompilerServices;
using System.Text;

namespace Orvo.Game;

/// <summary>
/// The byte cipher of tables and local files: every byte is rotated by the low three bits of a key byte. It only keeps out
/// curious eyes; nothing secret may rely on it.
/// </summary>
public static class EncryptRoll
{
    public static bool Decode(byte[] strBuffer, int iBufferSize, string strKey) =>
        Decode(strBuffer, iBufferSize, Encoding.UTF8.GetBytes(strKey));

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static bool Decode(byte[] strBuffer, int iBufferSize, byte[] cstrKey)
    {
        for (int i = 0, k = 0; i < iBufferSize; i++)
        {
            strBuffer[i] = RollRight(strBuffer[i], cstrKey[k]);
            if (++k == cstrKey.Length)
                k = 0;
        }
        return true;
    }

    public static bool Encode(byte[] strBuffer, int iBufferSize, string strKey) =>
        Encode(strBuffer, iBufferSize, Encoding.UTF8.GetBytes(strKey));

    public static bool Encode(byte[] strBuffer, int iBufferSize, byte[] cstrKey)
    {
        for (int i = 0, k = 0; i < iBufferSize; i++)
        {
            strBuffer[i] = RollLeft(strBuffer[i], cstrKey[k]);
            if (++k == cstrKey.Length)
                k = 0;
        }
        return true;
    }

    public static byte RollRight(byte ucVal, byte ucAmount) => (byte)(ucVal >> (ucAmount & 7) | ucVal << (8 - (ucAmount & 7)));

    public static byte RollLeft(byte ucVal, byte ucAmount) => (byte)(ucVal << (ucAmount & 7) | ucVal >> (8 - (ucAmount & 7)));
}
