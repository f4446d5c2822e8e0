using System.Diagnostics.CodeAnalysis;
using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>Ends a request with a result other than success. Nothing that it has done until then is kept.</summary>
/// <param name="code">The result. ERROR means that the request makes no sense to the server.</param>
/// <param name="answer">The answer of the few refusals that tell more than their code.</param>
sealed class Refusal(RESULT_CODE code = RESULT_CODE.ERROR, PacketAnsWeb? answer = null) : Exception(code.ToString())
{
    public RESULT_CODE Code => code;
    public PacketAnsWeb? Answer => answer;

    public static void Unless([DoesNotReturnIf(false)] bool isFine, RESULT_CODE code = RESULT_CODE.ERROR)
    {
        if (!isFine)
            throw new Refusal(code);
    }
}
