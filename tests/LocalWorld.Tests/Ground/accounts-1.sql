-- The accounts of one new guest, as the first version of the game wrote them.
BEGIN TRANSACTION;
CREATE TABLE accounts (
    uid INTEGER PRIMARY KEY AUTOINCREMENT, nick TEXT NOT NULL UNIQUE COLLATE NOCASE, seen INTEGER NOT NULL,
    state BLOB NOT NULL);
INSERT INTO "accounts" VALUES(1001,'Amber',1767268802,CAST('{"Uid":1001,"Nick":"Amber","NickChanges":2,"Status":"N","Registered":1767268801,"Seen":1767268802,"BannedUntil":0,"DeletedAt":0,"Session":{"Digest":"204bc82574b89c29734019a0cfd28242596c1a7bc8a5b712d64710f194b70221","Step":1,"Answers":{"36b79a3f8851d4c5c827a5c96cf47e584bb3e851afd04e8326d3730384e4c888":"{\u0022result\u0022:\u0022SUCCESS\u0022,\u0022now\u0022:1767268802,\u0022gameNotice\u0022:\u0022null\u0022,\u0022cookie\u0022:\u00221001.204bc82574b89c29734019a0cfd28242596c1a7bc8a5b712d64710f194b70221.2\u0022,\u0022bonusType\u0022:1,\u0022last\u0022:1,\u0022reward\u0022:1,\u0022resource\u0022:{\u0022gold\u0022:0,\u0022wood\u0022:0,\u0022titanium\u0022:0,\u0022fuel\u0022:0,\u0022cash\u0022:0},\u0022rbox\u0022:{\u0022idx\u0022:0,\u0022item\u0022:\u0022null\u0022,\u0022resource\u0022:\u0022null\u0022,\u0022material\u0022:{\u0022idx\u0022:50009,\u0022cnt\u0022:5}},\u0022bill\u0022:{\u0022gold\u0022:0,\u0022wood\u0022:0,\u0022titanium\u0022:0,\u0022fuel\u0022:0,\u0022cash\u0022:0},\u0022money\u0022:{\u0022gold\u0022:4321,\u0022wood\u0022:1000,\u0022titanium\u0022:0,\u0022fuel\u0022:100,\u0022cash\u0022:60}}"}},"Tutorial":2147483647,"Push":"ALWAYS","InGame":"ALWAYS","Language":"en","ReplayVersion":501,"Luck":1775195719,"Stock":[4321,1000,0,100,60],"Coins":0,"Exp":0,"ShieldEnd":0,"HasSeasonPass":false,"Buildings":[[1,20,1,4,31,0,1767268801,0],[2,200,1,15,29,0,1767268801,0],[3,2,1,9,27,0,1767268801,0],[4,101,1,15,22,0,1767268801,0]],"LastBuildingUid":4,"Cleared":[],"Layouts":{},"LiveSlot":1,"GuildSlot":-1,"Arms":{"1002":1,"1003":1,"2000":1,"2001":1},"Materials":{"50009":5},"Items":{},"Decks":{"0":[1002,1003,2000]},"SkillDecks":{},"Buffs":[],"Counts":{},"Achieved":{},"QuestsDone":[],"StarQuestsDone":[],"Post":[{"Uid":1,"Sent":1767268801,"Expires":1769860801,"Text":1,"Item":26,"Count":1},{"Uid":2,"Sent":1767268801,"Expires":1798804801,"Text":3,"Item":17,"Count":1}],"LastLetterUid":2,"Coupons":[],"Bought":{},"Ads":{},"FirstWeek":{"Count":1,"Last":1767268802,"HQLevel":0},"Month":{"Count":1,"Last":1767268802,"HQLevel":0},"Stars":{},"Target":0,"Battle":null,"Refund":0,"History":[],"AttacksWon":0,"AttacksLost":0,"DefencesWon":0,"DefencesLost":0,"Feuds":{},"Damage":null}' AS BLOB));
CREATE TABLE identities (
    platform INTEGER NOT NULL, digest TEXT NOT NULL, uid INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
    PRIMARY KEY (platform, digest), UNIQUE (uid, platform));
INSERT INTO "identities" VALUES(5,'GUEST_DIGEST',1001);
CREATE TABLE purchases (
    tx INTEGER PRIMARY KEY AUTOINCREMENT, uid INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,
    product INTEGER NOT NULL);
CREATE TABLE receipts (
    uid INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE, key TEXT NOT NULL, answer TEXT NOT NULL,
    expires INTEGER NOT NULL, PRIMARY KEY (uid, key));
CREATE TABLE replays (
    key TEXT PRIMARY KEY, uid INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE, bytes BLOB NOT NULL);
CREATE TABLE world (ahead INTEGER NOT NULL);
INSERT INTO "world" VALUES(0);
COMMIT;
PRAGMA user_version = 1;
