/*
 * Answers which terms are in force, whether a place calls for the age question, and whether a
 * player is still under the age limit. RegisterAge and Agree put what they learn into the player's
 * record, from which GetStatus answers on later calls. The record comes with the Caller, so a
 * change is made on a copy, which is lost unless it is written.
 */
namespace Server.Calls;

using Server.Players;
using Server.Wire;

/// <summary>Terms of service and the age question.</summary>
internal sealed class ConsentCalls(ServerSettings settings, PlayerFiles players, TimeProvider clock)
{
    /// <summary>
    /// Added to a birth month written as YYYYMM: 201205 + 1300 = 202505, the first month without
    /// the limit.
    /// </summary>
    private const int LIMIT = 13 * 100; // years and no months

    public sealed record LatestTerms(int termsVersion, string termsURL);
    public sealed record Place(string checkLocation = "");
    public sealed record PlaceReply(bool isCoppaLocation);
    public sealed record Age(int birthYYYYMM = 0, bool registerLocationCoppa = false);
    public sealed record AgeReply(bool needCoppaLimit);
    public sealed record Agreement(int agreeTermsVersion = 0);
    public sealed record Status(bool existsNewTerms, int termsVersion, string termsURL, bool needCoppaLimit);

    public Result GetTerms(Caller caller) => Result.Done(new LatestTerms(settings.terms.version, settings.terms.url));

    public Result IsAgeAsked(Caller caller, Place request) => Result.Done(new PlaceReply(settings.IsIn(settings.ageQuestionCountries, request.checkLocation)));

    /// <summary>The first answer stands, or a second try would make anybody older.</summary>
    public Result RegisterAge(Caller caller, Age request)
    {
        var player = caller.player;
        // An end of 0 means that there is no answer yet. Otherwise the request only learns what
        // already holds.
        if (request.registerLocationCoppa && player.ageLimitEnd == 0)
        {
            // 201213 lies within the range, so the month needs a test of its own.
            if (request.birthYYYYMM is < 190001 or > 999912 || request.birthYYYYMM % 100 is < 1 or > 12)
                return Code.Malformed;
            player = player with { ageLimitEnd = request.birthYYYYMM + LIMIT };
            players.Write(player);
        }
        return Result.Done(new AgeReply(IsLimited(player)));
    }

    public Result Agree(Caller caller, Agreement request)
    {
        var agreed = settings.terms.GetAgreed(request.agreeTermsVersion);
        // An older or repeated version writes nothing, so agreeing can't lower what is stored.
        if (agreed > caller.player.termsVersion)
            players.TryWrite(caller.player with { termsVersion = agreed });
        return Result.done;
    }

    public Result GetStatus(Caller caller) => Result.Done(new Status(
        existsNewTerms: caller.player.termsVersion < settings.terms.version,
        settings.terms.version,
        settings.terms.url,
        IsLimited(caller.player)));

    /// <summary>
    /// Goes by the UTC month. An end of 0 is always past, so nobody is limited without an answer.
    /// </summary>
    private bool IsLimited(PlayerRecord player) => clock.GetUtcNow() is var now && now.Year * 100 + now.Month < player.ageLimitEnd;
}
