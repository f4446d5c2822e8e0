namespace Orvo.Game;

// Enumerations that are sent between client and servers, by number or by name: neither may change.

public enum OS_TYPE { NONE, IOS, ANDROID, TIZEN, WINDOW_M, ETC = 99 }

public enum MARKET_TYPE { APP_STORE = 11, ANDROID_MARKET = 12, ONE_STORE = 13, KAKAO = 24, ETC = 99 }

/// <summary>The platforms with which a player can sign in.</summary>
public enum PLATFORM_TYPE { NONE, FACEBOOK = 4, GUEST, GAME_CENTER, GOOGLE, MAX }

public enum SMS_ALARM_TYPE { REFUSAL, NIGHT_TIME, DAY_TIME, ALWAYS }

/// <summary>When the server may send the player notifications while the game is closed: by day, by night, or both.</summary>
public enum PUSH_ALARM_TYPE { REFUSAL, NIGHT_TIME, DAY_TIME, ALWAYS }

/// <summary>Who may notify the player of events in the town: the device, the server, or both.</summary>
public enum INGAME_ALARM_TYPE { REFUSAL, LOCAL, SERVER, ALWAYS }

public enum AD_TYPE { PVP_REFUND, FREECHEST, ACQ_GAS }

/// <summary>The state of an account; U stands for one that waits to be deleted.</summary>
public enum STATUS { N, U, E, P, S }

/// <summary>The ways into a guild: at once, or with its approval. No page offers invitations.</summary>
public enum GUILD_JOIN_TYPE { Disable, INSTANT, APPROVAL, INVITE }

public enum GUILD_WAR_STATE_TYPE { none, CANCEL_MATCH, REQ_MATCH, PREPARATORY_GW, START_GW, END_GW }

public enum GUILD_WAR_RESULT_TYPE { none, win, lose, draw }

public enum MATERIAL_CRAFT_TYPE { LAB, ARMORY }

public enum TIER_PROMO_TYPE { N, U, D }

public enum TIER_PROMO_WINLOSE { W, L }
