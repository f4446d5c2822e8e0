using Orvo.Game;
using static Orvo.Game.Packet.Account;
using static Orvo.Game.PLATFORM_TYPE;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>The terms on which players are let in.</summary>
/// <param name="TakesTypedIds">Whether developers may sign in with an id that nothing proves.</param>
/// <param name="GivesLessons">Whether a new account is guided through its first run.</param>
readonly record struct Admission(bool TakesTypedIds, bool GivesLessons);

/// <summary>Registers accounts and signs players in. These are the only requests that need no cookie.</summary>
[AnyTime]
sealed class SignInDesk : Desk
{
    /// <summary>The name of players who have not chosen one; their uid follows.</summary>
    public const string FirstName = "Captain";

    /// <summary>The tutorial mask of an account that gets no lessons: all steps are done.</summary>
    const int AllSteps = int.MaxValue;

    public AnsLogin SignIn(ReqLogin ask) => SignIn(Typed(ask.ID), ask.device);

    public AnsLogin SignIn(ReqLogin_Guest ask) => SignIn(new Identity(GUEST, ask.ID), ask.device);

    public AnsLogin SignIn(ReqLogin_FB ask) => SignIn(new Identity(FACEBOOK, ask.ACCESSTOKEN), ask.device);

    public AnsLogin SignIn(ReqLogin_Google ask) => SignIn(new Identity(GOOGLE, ask.AUTHTOKEN), ask.device);

    public AnsLogin SignIn(ReqLogin_GameCenter ask) =>
        SignIn(Identity.Of(ask.identity), new LoginDevice { LANGUAGE = ask.LANGUAGE, VS = ask.VS });

    public AnsRegist Register(ReqRegist ask) => Register(Typed(ask.ID), ask.device.LANGUAGE);

    public AnsRegist Register(ReqRegist_Guest ask) => Register(new Identity(GUEST, Secrets.Make()), ask.device.LANGUAGE);

    public AnsRegist Register(ReqRegist_FB ask) => Register(new Identity(FACEBOOK, ask.ACCESSTOKEN), ask.device.LANGUAGE);

    public AnsRegist Register(ReqRegist_Google ask) => Register(new Identity(GOOGLE, ask.AUTHTOKEN), ask.device.LANGUAGE);

    public AnsRegist Register(ReqRegist_GameCenter ask) => Register(Identity.Of(ask.identity), ask.LANGUAGE);

    Identity Typed(string id) => Admission.TakesTypedIds ? new Identity(NONE, id) : throw new Refusal();

    AnsLogin SignIn(Identity identity, LoginDevice device)
    {
        var account = Store.Load(Store.FindIdentity(identity)) ?? throw new Refusal(NO_ACCOUNT);
        if (account.Status == STATUS.U && account.DeletedAt <= Now)
        {
            Store.DropDeletedAccounts(Now);
            return new() { result = NO_ACCOUNT };
        }
        if (account.BannedUntil is var end && end > Now)
            return new() { result = end == long.MaxValue ? ACC_FULLBAN : ACC_BAN, s_endtime = end };
        account.Language = LanguageOf(device.LANGUAGE) ?? account.Language;
        account.ReplayVersion = new Game.Version(device.VS).replayVersion;
        Realm.Raiders.Welcome(account, Now);
        account.UnlockArms(); // an update may have added some at a level that the headquarters have already reached
        account.Seen = Now;
        var cookie = account.Session.Begin(account.Uid);
        Store.Save(account);
        return new() { cookie = cookie.ToString(), platforms = Store.PlatformsOf(account.Uid) };
    }

    AnsRegist Register(Identity identity, string? language)
    {
        Refusal.Unless(identity.Secret.Length > 0);
        Refusal.Unless(Store.FindIdentity(identity) == 0, DUP_ID);
        long uid = Store.NextUid();
        var account = new Account
        {
            Uid = uid, Nick = FirstName + uid, Registered = Now, Seen = Now, Tutorial = AllSteps,
            Luck = (uint)(uid * 7919 + Now - Now % 3600), // by the hour: a walk must have the same luck each time
        };
        account.Language = LanguageOf(language) ?? account.Language;
        account.Settle(Lands.Home, [], Now);
        account.Receive(Constants.BASIC_RESOURCE);
        account.ReceiveGems(Constants.BASIC_FREE_CASH);
        if (Admission.GivesLessons)
            Enrol(account);
        account.Mail("POST_WELCOME", Parcels.Find(POST_ITEM_TYPE.RANDOM_BOX, account.LevelRow().freeRandomboxId)!, 1, Now);
        Store.Add(account);
        Store.Link(identity, uid);
        return new() { id = identity.Platform is GUEST or NONE ? identity.Secret : uid.ToString() };
    }

    /// <summary>
    /// Prepares an account for the first run, which needs an empty slot for the rocketeers and the parts for the drone's second
    /// level.
    /// </summary>
    static void Enrol(Account account)
    {
        account.Tutorial = 0;
        account.Decks[0] = [.. account.Decks[0].Select(static id => id == OrvoC.TutorialUseInfo.MultiMisailID ? 0 : id)];
        uint[] parts = Constants.TUTORIAL_PARTS_ID_COUNT;
        account.Materials.Put(parts[0], (int)parts[1]);
    }

    static string? LanguageOf(string? code) => code is { Length: > 0 and <= 8 } ? code : null;
}
