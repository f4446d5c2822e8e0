using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.ChatHelper;

namespace Orvo.Game;

/// <summary>The changing texts in the lower corners: the last lines of the chats, and the packs on sale.</summary>
public sealed partial class UI2D_TownMain
{
    public enum ShopEventsEx { SeasonPass, HQPackage, ArmsPackage, OnePlusOne, BlackFriday }

    public sealed class LastChatMsg
    {
        [Wired] public Text txtMessage = null!;
        public long time;

        /// <summary>Sets a line's text. An empty line takes no space, so that a single one is centred.</summary>
        public void Write(string text)
        {
            txtMessage.Value = text;
            txtMessage.Object.SetActive(text.Length > 0);
        }
    }

    const string ani_eventOn = "eventOn";
    const float ShopEventNormalTime = 15, ShopEventLoopTime = 5;

    readonly List<Animator> mCurShopEvents = [];
    [Wired] SceneObject objChatLineGeneral = null!, objChatLineGuild = null!;
    [Wired] LastChatMsg[] lastChatlineGeneral = null!, lastChatlineGuild = null!;
    [Wired] Animator[] aniShopEvents = null!;
    SceneTask? mShopEventRoutine;

    /// <summary>Shows the last lines, including those that came while the player was elsewhere.</summary>
    void InitChatting()
    {
        foreach (var chat in (ChattingSupervisor[])[Director.guildChat, Director.generalChat])
        {
            ClearLastChatLines(LinesOf(chat.kind));
            chat.TellLast(LinesOf(chat.kind).Length, line => IsTold(chat.kind, line.msgType), SetChatlineLastMessage);
        }
        ChangeLastChatLine(
            lastChatlineGuild[^1].time > lastChatlineGeneral[^1].time ? ChatKind.GUILD : ChatKind.GENERAL);
        if (My.joinedGuild)
            Director.ui.GetUI<UI2D_Chatting>("ui_chatting")?.viewPage = ChatKind.GUILD;
    }

    LastChatMsg[] LinesOf(ChatKind kind) => kind == ChatKind.GUILD ? lastChatlineGuild : lastChatlineGeneral;

    /// <summary>Whether a line is shown. The general chat's notices are the game's own, which the player has just read.</summary>
    static bool IsTold(ChatKind kind, MsgType type) => kind == ChatKind.GUILD || type != MsgType.SYSTEM;

    void ClearGuildChatLines() => ClearLastChatLines(lastChatlineGuild);

    static void ClearLastChatLines(LastChatMsg[] lines)
    {
        foreach (var line in lines)
        {
            line.time = 0;
            line.Write(line == lines[^1] ? LocalHelper.GetText("UI_CHAT_DESC_ABLE") : "");
        }
    }

    public void ChangeLastChatLine(ChatKind chatKind)
    {
        if (chatKind is not (ChatKind.GENERAL or ChatKind.GUILD))
            return;
        objChatLineGeneral.SetActive(chatKind == ChatKind.GENERAL);
        objChatLineGuild.SetActive(chatKind == ChatKind.GUILD);
    }

    public void SetChatlineLastMessage(
        long time, string nickname, string message, ChatKind chatKind, MsgType msgType, OwnerType ownerType)
    {
        if (!IsTold(chatKind, msgType))
            return;
        ChangeLastChatLine(chatKind);
        var lines = LinesOf(chatKind);
        if (chatKind is not (ChatKind.GENERAL or ChatKind.GUILD) || lines[^1].time > time)
            return;
        if (lines[^1].time == 0)
            lines[^1].Write(""); // "All quiet" gives way to the first line
        for (int i = 0; i + 1 < lines.Length; i++)
            lines[i].Write(lines[i + 1].txtMessage.Value);
        string first = Text.WithoutTags(message.Split('\n')[0]);
        if (msgType != MsgType.SYSTEM)
        {
            string name = UIHelper.ColorHashCode(Text.WithoutTags(nickname) + ":", CV.Table!["common_yellow"]);
            first = $"{name} {(first.Length > 0 ? first : LocalHelper.GetText("CHAT_SHARED_BATTLE"))}";
        }
        lines[^1].time = time;
        lines[^1].Write(first);
    }

    /// <summary>The banner for a sales method, if there is one.</summary>
    public static ShopEventsEx? BannerOf(SALES_METHOD method) => method switch
    {
        SALES_METHOD.HQ_GENERAL or SALES_METHOD.HQ_MAX_LEVEL => ShopEventsEx.HQPackage,
        SALES_METHOD.ARMS_GENERAL or SALES_METHOD.ARMS_MAX_LEVEL => ShopEventsEx.ArmsPackage,
        SALES_METHOD.SEASON_TICKET => ShopEventsEx.SeasonPass,
        SALES_METHOD.EVENT_BLACK_FRIDAY => ShopEventsEx.BlackFriday,
        _ => null,
    };

    public void InitShopEvent() => BuildShopEvent();

    void BuildShopEvent()
    {
        ReleaseShopEvent();
        if (IsLearning)
            return;
        foreach (var sale in Director.town.GetSaleProducts(SHOP_CATEGORY.PACKAGE) ?? [])
        {
            if (BannerOf(sale.productData!.salesMethodType) is { } banner && !mCurShopEvents.Contains(aniShopEvents[(int)banner]))
                mCurShopEvents.Add(aniShopEvents[(int)banner]);
        }
        if (mCurShopEvents.Count > 0)
            mShopEventRoutine = StartTask(ShopEventProcedure());
    }

    void ReleaseShopEvent()
    {
        mShopEventRoutine?.Stop();
        mCurShopEvents.Clear();
        foreach (var banner in aniShopEvents)
        {
            banner.SetBool(ani_eventOn, false);
            banner.Object.SetActive(false);
        }
    }

    /// <summary>
    /// Shows the shop's banners one after the other, with a pause between rounds. It waits until the shop's button is visible.
    /// </summary>
    IEnumerator ShopEventProcedure()
    {
        var (rest, risen) = (Wait.Seconds(ShopEventNormalTime), Wait.Seconds(ShopEventLoopTime));
        while (!btnShop.Object.IsActiveInHierarchy)
            yield return null;
        foreach (var banner in mCurShopEvents)
            banner.Object.SetActive(true);
        while (isShow)
        {
            yield return rest;
            foreach (var banner in mCurShopEvents)
            {
                banner.SetBool(ani_eventOn, true);
                yield return risen;
                banner.SetBool(ani_eventOn, false);
            }
        }
    }
}
