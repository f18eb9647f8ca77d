-- What a server wrote before names were compared by their look. The device id of player N is "device N". Player 4 writes
-- his name with a Cyrillic letter, and player 2 is in the game with the token "session of 2".
PRAGMA foreign_keys = OFF;
PRAGMA user_version = 3;
BEGIN TRANSACTION;
CREATE TABLE answered_notifications (
        player INTEGER NOT NULL REFERENCES players,
        notification INTEGER NOT NULL,
        PRIMARY KEY (player, notification)) WITHOUT ROWID;
INSERT INTO "answered_notifications" VALUES(1,100);
INSERT INTO "answered_notifications" VALUES(2,100);
INSERT INTO "answered_notifications" VALUES(3,100);
CREATE TABLE battles (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        player INTEGER NOT NULL REFERENCES players,
        room TEXT NOT NULL,
        started INTEGER NOT NULL,
        is_open INTEGER NOT NULL DEFAULT 1,
        events TEXT NOT NULL DEFAULT '{}',             -- totals
        last_batch TEXT NOT NULL DEFAULT '[]',
        answer TEXT,                                   -- to the report of its end
        rewards TEXT NOT NULL DEFAULT '{}');
CREATE TABLE black_list (
        player INTEGER NOT NULL REFERENCES players,
        other INTEGER NOT NULL REFERENCES players,
        PRIMARY KEY (player, other)) WITHOUT ROWID;
CREATE TABLE chat (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        room TEXT NOT NULL,
        sender INTEGER NOT NULL REFERENCES players,
        text TEXT NOT NULL,
        time INTEGER NOT NULL);
CREATE TABLE clan_members (
        player INTEGER PRIMARY KEY REFERENCES players,
        clan INTEGER NOT NULL REFERENCES clans,
        rank INTEGER NOT NULL,
        fee REAL NOT NULL DEFAULT 0,
        week_score INTEGER NOT NULL DEFAULT 0,
        last_week_score INTEGER NOT NULL DEFAULT 0,
        total_score INTEGER NOT NULL DEFAULT 0, joined_at INTEGER NOT NULL DEFAULT 0);
INSERT INTO "clan_members" VALUES(1,1,1,10.0,0,0,0,1798436765);
INSERT INTO "clan_members" VALUES(2,1,4,20.0,0,0,0,1798436765);
CREATE TABLE clan_requests (
        clan INTEGER NOT NULL REFERENCES clans,
        player INTEGER NOT NULL REFERENCES players,
        PRIMARY KEY (clan, player)) WITHOUT ROWID;
INSERT INTO "clan_requests" VALUES(1,3);
CREATE TABLE clan_transfers (
        id INTEGER PRIMARY KEY,
        clan INTEGER NOT NULL REFERENCES clans,
        player INTEGER NOT NULL REFERENCES players,
        time INTEGER NOT NULL,
        currency TEXT NOT NULL,
        value INTEGER NOT NULL);
INSERT INTO "clan_transfers" VALUES(1,1,1,1798436765,'Silver',10000);
INSERT INTO "clan_transfers" VALUES(2,1,1,1798436765,'Gold',300);
INSERT INTO "clan_transfers" VALUES(3,1,2,1798436765,'Silver',1);
INSERT INTO "clan_transfers" VALUES(4,1,2,1798436765,'Silver',1);
INSERT INTO "clan_transfers" VALUES(5,1,2,1798436765,'Silver',1);
CREATE TABLE clans (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        name_key TEXT NOT NULL UNIQUE,
        state TEXT NOT NULL,
        changed_at INTEGER NOT NULL DEFAULT 0);
INSERT INTO "clans" VALUES(1,'rust','{"name":"Rust","slogan":"Never shiny","image":"clan_2","level":1,"league":4,"commonFee":10,"maintenancePremium":true,"maintenanceEnds":1801028765,"enabledBuff":601,"buffSwitchFrom":0,"buffs":[{"buffId":601,"level":0},{"buffId":602,"level":0}],"coffers":{"Silver":10003,"Gold":250}}',1798436765);
CREATE TABLE feedback (
        time INTEGER NOT NULL,
        player INTEGER NOT NULL REFERENCES players,
        text TEXT NOT NULL);
CREATE TABLE friends (
        player INTEGER NOT NULL REFERENCES players,
        other INTEGER NOT NULL REFERENCES players,
        PRIMARY KEY (player, other)) WITHOUT ROWID;
CREATE TABLE log (
        time INTEGER NOT NULL,
        player INTEGER,
        location TEXT NOT NULL,
        action TEXT NOT NULL,
        pairs TEXT NOT NULL);
CREATE TABLE logins (
        kind TEXT NOT NULL,                            -- device, email or a social network
        login TEXT NOT NULL,                           -- device ids as digests
        password TEXT,                                 -- salted hash
        player INTEGER NOT NULL REFERENCES players,
        PRIMARY KEY (kind, login)) WITHOUT ROWID;
INSERT INTO "logins" VALUES('device','1090ece64f9c457fbdce23c5096009e58fa613f0c90ab7a5fdfc4c7466a4fd8b44232a13910b963c78a95f75bd2f2318d27a9ffdd8cacb36c41f92b7c1b32c12',NULL,3);
INSERT INTO "logins" VALUES('device','9962bd7285d2aa0bc08de1fad09b2ee69499d02be731acb423e3de5ea6a256988af7b8dd2c8e5772aff6a607d5f4860f6a57155ec8a514272720fb2a6aeb705c',NULL,1);
INSERT INTO "logins" VALUES('device','bc9bd66b78cdf9765fe5148cf7e4ac7dd1c2a63b1d3abea4608c007c9842f749ee4f9949df8132891ed9b41475dc88c9ffd70df0503d704f3b715b78f7e64e43',NULL,2);
CREATE TABLE marks (                               -- single values of the server itself
        name TEXT PRIMARY KEY,
        value INTEGER NOT NULL) WITHOUT ROWID;
INSERT INTO "marks" VALUES('week_end',1799020800);
CREATE TABLE payments (
        receipt TEXT PRIMARY KEY,
        player INTEGER NOT NULL REFERENCES players,
        product TEXT NOT NULL) WITHOUT ROWID;
CREATE TABLE pictures (
        id INTEGER PRIMARY KEY,
        name TEXT NOT NULL UNIQUE,                     -- random: whoever knows it may see the picture
        player INTEGER NOT NULL REFERENCES players,
        data BLOB NOT NULL);
CREATE TABLE players (
        id INTEGER PRIMARY KEY,
        name_key TEXT NOT NULL UNIQUE,                 -- the name in lower case
        record TEXT NOT NULL,                          -- what the client gets as its profile
        changed_at INTEGER NOT NULL DEFAULT 0,
        last_active INTEGER NOT NULL DEFAULT 0,
        moderator INTEGER NOT NULL DEFAULT 0,
        chat_ban_until INTEGER NOT NULL DEFAULT 0);
INSERT INTO "players" VALUES(1,'champion','{"NickName":"Champion","NickEntered":true,"NickRejected":false,"eula":true,"BlocId":0,"Gold":600,"Silver":85000,"ExperiencePoints":5000,"Experience":1500,"LastLevelUpAward":4,"CompletedTutorials":[0],"TutorialIndex":2,"ClanTutorial1":1,"ClanTutorial2":1,"ClanTutorial3":1,"ClanTutorial4":1,"ClanTutorial5":1,"CurrentTank":1,"Tavro":{"1":{"tankId":1,"status":3,"battlesCount":10,"awaitedModule":"None","moduleReadyTime":0,"moduleLevels":{"Cannon":0,"Tracks":0,"Armor":0},"consumables":[{"slotId":8,"id":1,"count":800,"deathTime":0,"slotType":1,"autoRefill":true},{"slotId":9,"id":2,"count":100,"deathTime":0,"slotType":1,"autoRefill":true},{"slotId":2,"id":11,"count":5,"deathTime":0,"slotType":2,"autoRefill":true},{"slotId":3,"id":12,"count":5,"deathTime":0,"slotType":2,"autoRefill":true},{"slotId":4,"id":13,"count":5,"deathTime":0,"slotType":2,"autoRefill":true}],"autoRefill":{"2":true}},"2":{"tankId":2,"status":3,"battlesCount":10,"awaitedModule":"None","moduleReadyTime":0,"moduleLevels":{"Cannon":0,"Tracks":0,"Armor":0},"consumables":[{"slotId":8,"id":1,"count":60,"deathTime":0,"slotType":1,"autoRefill":true},{"slotId":9,"id":2,"count":20,"deathTime":0,"slotType":1,"autoRefill":true},{"slotId":2,"id":11,"count":5,"deathTime":0,"slotType":2,"autoRefill":true},{"slotId":3,"id":12,"count":5,"deathTime":0,"slotType":2,"autoRefill":true},{"slotId":4,"id":13,"count":5,"deathTime":0,"slotType":2,"autoRefill":true}],"autoRefill":{"2":true}},"3":{"tankId":3,"status":3,"battlesCount":10,"awaitedModule":"None","moduleReadyTime":0,"moduleLevels":{"Cannon":0,"Tracks":0,"Armor":0},"consumables":[{"slotId":8,"id":1,"count":200,"deathTime":0,"slotType":1,"autoRefill":true},{"slotId":9,"id":2,"count":60,"deathTime":0,"slotType":1,"autoRefill":true},{"slotId":2,"id":11,"count":5,"deathTime":0,"slotType":2,"autoRefill":true},{"slotId":3,"id":12,"count":5,"deathTime":0,"slotType":2,"autoRefill":true},{"slotId":4,"id":13,"count":5,"deathTime":0,"slotType":2,"autoRefill":true}],"autoRefill":{"2":true}},"8":{"tankId":8,"status":1,"battlesCount":0,"awaitedModule":"None","moduleReadyTime":0,"moduleLevels":{"Cannon":0,"Tracks":0,"Armor":0},"consumables":[],"autoRefill":{"2":true}},"9":{"tankId":9,"status":1,"battlesCount":0,"awaitedModule":"None","moduleReadyTime":0,"moduleLevels":{"Cannon":0,"Tracks":0,"Armor":0},"consumables":[],"autoRefill":{"2":true}},"6":{"tankId":6,"status":2,"battlesCount":0,"awaitedModule":"None","moduleReadyTime":0,"moduleLevels":{"Cannon":0,"Tracks":0,"Armor":0},"consumables":[],"autoRefill":{"2":true}}},"TavroSlots":4,"DoubleExpTavro":[1,2,3],"DailyBonusIsObtained":true,"DailyBonusIndex":0,"DaysInARow":1,"NextDayServerTime":1798502400,"DailyTasks":{"freeReplaces":1,"tasks":{"0":{"action":"Move","condition":"AnyBattles","difficulty":"Easy","progress":0,"amount":5000,"isRewardReceived":false,"reward":{"replaceActivePrice":{"currency":"Gold","value":5},"replaceFinishedPrice":{"currency":"Gold","value":10},"prices":{"0":{"currency":"Silver","value":1000}}}},"1":{"action":"HitSilver","condition":"AnyBattles","difficulty":"Normal","progress":0,"amount":150,"isRewardReceived":false,"reward":{"replaceActivePrice":{"currency":"Gold","value":10},"replaceFinishedPrice":{"currency":"Gold","value":20},"prices":{"0":{"currency":"Silver","value":2000}}}},"2":{"action":"Kill","condition":"AnyBattles","difficulty":"Hard","progress":0,"amount":20,"isRewardReceived":false,"reward":{"replaceActivePrice":{"currency":"Gold","value":15},"replaceFinishedPrice":{"currency":"Gold","value":30},"prices":{"0":{"currency":"Silver","value":4000},"1":{"currency":"Exp","value":100}}}}}},"IsGameRated":true,"OverallBattleStatistics":{"BattlesCount":10,"MaxKillsInARow":0},"VipExpiration":0,"LastVisit":0,"LaunchesCount":1,"GameMode":2,"Achievements":{},"Email":"","EmailConfirmed":false,"SocialActivity":[],"IsSocialActivated":false,"SendConversionAllowed":false,"ChatSmileKits":[],"DisabledInnaps":[],"IndividualProductions":[],"SpecialOffers":[{"specialOfferId":1,"unitId":4,"camouflageId":22,"decalId":-1,"buyOfTimes":1,"alreadyBuyOfTimes":0,"innap":{"id":"road_kit","title":"road_kit","type":"Kit","spriteName":"Bank_Kit","isActive":true,"forCash":true,"currency":"chits","costForPlayer":5.99,"showBonusPrice":true,"bonusPrice":40,"prices":[{"currency":"Gold","value":700}]},"endTime":1799020800}],"KorvaneOffers":{},"ClanInfo":{},"EndBanTimeForJoinClan":0,"ClanNotification":[],"isServerLogsEnabled":false,"SalesAnnounced":1798436765}',1798436765,0,0,0);
INSERT INTO "players" VALUES(2,'champion ','{"NickName":"Champion ","NickEntered":true,"NickRejected":false,"eula":true,"BlocId":0,"Gold":900,"Silver":99997,"ExperiencePoints":5000,"Experience":1500,"LastLevelUpAward":4,"CompletedTutorials":[0],"TutorialIndex":2,"ClanTutorial1":1,"ClanTutorial2":1,"ClanTutorial3":1,"ClanTutorial4":1,"ClanTutorial5":1,"CurrentTank":1,"Tavro":{"1":{"tankId":1,"status":3,"battlesCount":10,"awaitedModule":"None","moduleReadyTime":0,"moduleLevels":{"Cannon":0,"Tracks":0,"Armor":0},"consumables":[{"slotId":8,"id":1,"count":800,"deathTime":0,"slotType":1,"autoRefill":true},{"slotId":9,"id":2,"count":100,"deathTime":0,"slotType":1,"autoRefill":true},{"slotId":2,"id":11,"count":5,"deathTime":0,"slotType":2,"autoRefill":true},{"slotId":3,"id":12,"count":5,"deathTime":0,"slotType":2,"autoRefill":true},{"slotId":4,"id":13,"count":5,"deathTime":0,"slotType":2,"autoRefill":true}],"autoRefill":{"2":true}},"2":{"tankId":2,"status":3,"battlesCount":10,"awaitedModule":"None","moduleReadyTime":0,"moduleLevels":{"Cannon":0,"Tracks":0,"Armor":0},"consumables":[{"slotId":8,"id":1,"count":60,"deathTime":0,"slotType":1,"autoRefill":true},{"slotId":9,"id":2,"count":20,"deathTime":0,"slotType":1,"autoRefill":true},{"slotId":2,"id":11,"count":5,"deathTime":0,"slotType":2,"autoRefill":true},{"slotId":3,"id":12,"count":5,"deathTime":0,"slotType":2,"autoRefill":true},{"slotId":4,"id":13,"count":5,"deathTime":0,"slotType":2,"autoRefill":true}],"autoRefill":{"2":true}},"3":{"tankId":3,"status":3,"battlesCount":10,"awaitedModule":"None","moduleReadyTime":0,"moduleLevels":{"Cannon":0,"Tracks":0,"Armor":0},"consumables":[{"slotId":8,"id":1,"count":200,"deathTime":0,"slotType":1,"autoRefill":true},{"slotId":9,"id":2,"count":60,"deathTime":0,"slotType":1,"autoRefill":true},{"slotId":2,"id":11,"count":5,"deathTime":0,"slotType":2,"autoRefill":true},{"slotId":3,"id":12,"count":5,"deathTime":0,"slotType":2,"autoRefill":true},{"slotId":4,"id":13,"count":5,"deathTime":0,"slotType":2,"autoRefill":true}],"autoRefill":{"2":true}},"8":{"tankId":8,"status":1,"battlesCount":0,"awaitedModule":"None","moduleReadyTime":0,"moduleLevels":{"Cannon":0,"Tracks":0,"Armor":0},"consumables":[],"autoRefill":{"2":true}},"9":{"tankId":9,"status":1,"battlesCount":0,"awaitedModule":"None","moduleReadyTime":0,"moduleLevels":{"Cannon":0,"Tracks":0,"Armor":0},"consumables":[],"autoRefill":{"2":true}},"6":{"tankId":6,"status":2,"battlesCount":0,"awaitedModule":"None","moduleReadyTime":0,"moduleLevels":{"Cannon":0,"Tracks":0,"Armor":0},"consumables":[],"autoRefill":{"2":true}}},"TavroSlots":4,"DoubleExpTavro":[1,2,3],"DailyBonusIsObtained":true,"DailyBonusIndex":0,"DaysInARow":1,"NextDayServerTime":1798502400,"DailyTasks":{"freeReplaces":1,"tasks":{"0":{"action":"Play","condition":"AnyBattles","difficulty":"Easy","progress":0,"amount":3,"isRewardReceived":false,"reward":{"replaceActivePrice":{"currency":"Gold","value":5},"replaceFinishedPrice":{"currency":"Gold","value":10},"prices":{"0":{"currency":"Silver","value":1000}}}},"1":{"action":"Kill","condition":"OneBattle","difficulty":"Normal","progress":0,"amount":3,"isRewardReceived":false,"reward":{"replaceActivePrice":{"currency":"Gold","value":10},"replaceFinishedPrice":{"currency":"Gold","value":20},"prices":{"0":{"currency":"Silver","value":2500},"1":{"currency":"Exp","value":50}}}},"2":{"action":"WinCapture","condition":"AnyBattles","difficulty":"Hard","progress":0,"amount":1,"isRewardReceived":false,"reward":{"replaceActivePrice":{"currency":"Gold","value":15},"replaceFinishedPrice":{"currency":"Gold","value":30},"prices":{"0":{"currency":"Gold","value":10}}}}}},"IsGameRated":true,"OverallBattleStatistics":{"BattlesCount":10,"MaxKillsInARow":0},"VipExpiration":0,"LastVisit":0,"LaunchesCount":1,"GameMode":2,"Achievements":{},"Email":"","EmailConfirmed":false,"SocialActivity":[],"IsSocialActivated":false,"SendConversionAllowed":false,"ChatSmileKits":[],"DisabledInnaps":[],"IndividualProductions":[],"SpecialOffers":[{"specialOfferId":1,"unitId":4,"camouflageId":22,"decalId":-1,"buyOfTimes":1,"alreadyBuyOfTimes":0,"innap":{"id":"road_kit","title":"road_kit","type":"Kit","spriteName":"Bank_Kit","isActive":true,"forCash":true,"currency":"chits","costForPlayer":5.99,"showBonusPrice":true,"bonusPrice":40,"prices":[{"currency":"Gold","value":700}]},"endTime":1799020800}],"KorvaneOffers":{},"ClanInfo":{},"EndBanTimeForJoinClan":0,"ClanNotification":[],"isServerLogsEnabled":false,"SalesAnnounced":1798436765}',1798436765,0,0,0);
INSERT INTO "players" VALUES(3,'sand​trap','{"NickName":"Sand​trap","NickEntered":true,"NickRejected":false,"eula":true,"BlocId":0,"Gold":900,"Silver":100000,"ExperiencePoints":5000,"Experience":1500,"LastLevelUpAward":4,"CompletedTutorials":[0],"TutorialIndex":2,"ClanTutorial1":1,"ClanTutorial2":1,"ClanTutorial3":1,"ClanTutorial4":1,"ClanTutorial5":1,"CurrentTank":1,"Tavro":{"1":{"tankId":1,"status":3,"battlesCount":10,"awaitedModule":"None","moduleReadyTime":0,"moduleLevels":{"Cannon":0,"Tracks":0,"Armor":0},"consumables":[{"slotId":8,"id":1,"count":800,"deathTime":0,"slotType":1,"autoRefill":true},{"slotId":9,"id":2,"count":100,"deathTime":0,"slotType":1,"autoRefill":true},{"slotId":2,"id":11,"count":5,"deathTime":0,"slotType":2,"autoRefill":true},{"slotId":3,"id":12,"count":5,"deathTime":0,"slotType":2,"autoRefill":true},{"slotId":4,"id":13,"count":5,"deathTime":0,"slotType":2,"autoRefill":true}],"autoRefill":{"2":true}},"2":{"tankId":2,"status":3,"battlesCount":10,"awaitedModule":"None","moduleReadyTime":0,"moduleLevels":{"Cannon":0,"Tracks":0,"Armor":0},"consumables":[{"slotId":8,"id":1,"count":60,"deathTime":0,"slotType":1,"autoRefill":true},{"slotId":9,"id":2,"count":20,"deathTime":0,"slotType":1,"autoRefill":true},{"slotId":2,"id":11,"count":5,"deathTime":0,"slotType":2,"autoRefill":true},{"slotId":3,"id":12,"count":5,"deathTime":0,"slotType":2,"autoRefill":true},{"slotId":4,"id":13,"count":5,"deathTime":0,"slotType":2,"autoRefill":true}],"autoRefill":{"2":true}},"3":{"tankId":3,"status":3,"battlesCount":10,"awaitedModule":"None","moduleReadyTime":0,"moduleLevels":{"Cannon":0,"Tracks":0,"Armor":0},"consumables":[{"slotId":8,"id":1,"count":200,"deathTime":0,"slotType":1,"autoRefill":true},{"slotId":9,"id":2,"count":60,"deathTime":0,"slotType":1,"autoRefill":true},{"slotId":2,"id":11,"count":5,"deathTime":0,"slotType":2,"autoRefill":true},{"slotId":3,"id":12,"count":5,"deathTime":0,"slotType":2,"autoRefill":true},{"slotId":4,"id":13,"count":5,"deathTime":0,"slotType":2,"autoRefill":true}],"autoRefill":{"2":true}},"8":{"tankId":8,"status":1,"battlesCount":0,"awaitedModule":"None","moduleReadyTime":0,"moduleLevels":{"Cannon":0,"Tracks":0,"Armor":0},"consumables":[],"autoRefill":{"2":true}},"9":{"tankId":9,"status":1,"battlesCount":0,"awaitedModule":"None","moduleReadyTime":0,"moduleLevels":{"Cannon":0,"Tracks":0,"Armor":0},"consumables":[],"autoRefill":{"2":true}},"6":{"tankId":6,"status":2,"battlesCount":0,"awaitedModule":"None","moduleReadyTime":0,"moduleLevels":{"Cannon":0,"Tracks":0,"Armor":0},"consumables":[],"autoRefill":{"2":true}}},"TavroSlots":4,"DoubleExpTavro":[1,2,3],"DailyBonusIsObtained":true,"DailyBonusIndex":0,"DaysInARow":1,"NextDayServerTime":1798502400,"DailyTasks":{"freeReplaces":1,"tasks":{"0":{"action":"ShootSilver","condition":"AnyBattles","difficulty":"Easy","progress":0,"amount":200,"isRewardReceived":false,"reward":{"replaceActivePrice":{"currency":"Gold","value":5},"replaceFinishedPrice":{"currency":"Gold","value":10},"prices":{"0":{"currency":"Silver","value":1000}}}},"1":{"action":"HitSilver","condition":"AnyBattles","difficulty":"Normal","progress":0,"amount":150,"isRewardReceived":false,"reward":{"replaceActivePrice":{"currency":"Gold","value":10},"replaceFinishedPrice":{"currency":"Gold","value":20},"prices":{"0":{"currency":"Silver","value":2000}}}},"2":{"action":"Kill","condition":"AnyBattles","difficulty":"Hard","progress":0,"amount":20,"isRewardReceived":false,"reward":{"replaceActivePrice":{"currency":"Gold","value":15},"replaceFinishedPrice":{"currency":"Gold","value":30},"prices":{"0":{"currency":"Silver","value":4000},"1":{"currency":"Exp","value":100}}}}}},"IsGameRated":true,"OverallBattleStatistics":{"BattlesCount":10,"MaxKillsInARow":0},"VipExpiration":0,"LastVisit":0,"LaunchesCount":1,"GameMode":2,"Achievements":{},"Email":"","EmailConfirmed":false,"SocialActivity":[],"IsSocialActivated":false,"SendConversionAllowed":false,"ChatSmileKits":[],"DisabledInnaps":[],"IndividualProductions":[],"SpecialOffers":[{"specialOfferId":1,"unitId":4,"camouflageId":22,"decalId":-1,"buyOfTimes":1,"alreadyBuyOfTimes":0,"innap":{"id":"road_kit","title":"road_kit","type":"Kit","spriteName":"Bank_Kit","isActive":true,"forCash":true,"currency":"chits","costForPlayer":5.99,"showBonusPrice":true,"bonusPrice":40,"prices":[{"currency":"Gold","value":700}]},"endTime":1799020800}],"KorvaneOffers":{},"ClanInfo":{},"EndBanTimeForJoinClan":0,"ClanNotification":[{"Event":"league","id":"1798416000-prize","victory":true},{"Event":"invite","id":"clan-1","clan":1,"IsShowHoldOverButton":false}],"isServerLogsEnabled":false,"SalesAnnounced":1798436765}',1798436765,0,0,0);
INSERT INTO "players" SELECT 4,'сhampion',json_set(record,'$.NickName','Сhampion'),0,0,0,0 FROM players WHERE id=1;
INSERT INTO "logins" VALUES('device','631f8804f0e0b7c540d30dbfb54b5f7a14b458792bd5bf2709f8d1221748f52e16f02f7984110a96cff8d11dbd18eac5290da4c689f9a8ae0483e5a5d65f32f9',NULL,4);
CREATE TABLE scores (
        player INTEGER NOT NULL REFERENCES players,
        week INTEGER NOT NULL,                         -- the moment of its end
        score INTEGER NOT NULL,
        PRIMARY KEY (player, week)) WITHOUT ROWID;
CREATE TABLE sessions (
        token TEXT PRIMARY KEY,                        -- digest
        player INTEGER NOT NULL REFERENCES players,
        send_profile INTEGER NOT NULL DEFAULT 0,
        last_used INTEGER NOT NULL) WITHOUT ROWID;
INSERT INTO "sessions" VALUES('58f8e3eacf434ff6321cdacc35c11c26f690c2a4485ad54752447a676f5e1774343190a3b6931c816f3e2fb4f935dc128d39c2f879e74e2c805dee42cba23298',2,0,1798436765);
CREATE TABLE standings (
        clan INTEGER PRIMARY KEY REFERENCES clans ON DELETE CASCADE,
        league INTEGER NOT NULL,
        score INTEGER NOT NULL DEFAULT 0,              -- of its members together
        last_league INTEGER,
        last_place INTEGER,
        last_score INTEGER);
INSERT INTO "standings" VALUES(1,4,0,NULL,NULL,NULL);
CREATE INDEX battles_by_player ON battles (player, id);
CREATE INDEX members_by_clan ON clan_members (clan);
CREATE INDEX transfers_by_clan ON clan_transfers (clan, time);
CREATE INDEX chat_by_room ON chat (room, id);
CREATE INDEX scores_by_rank ON scores (week, score DESC, player);
CREATE VIEW this_week AS SELECT value AS week FROM marks WHERE name = 'week_end';
CREATE VIEW scored_players AS SELECT id, record, last_active,
        coalesce((SELECT score FROM scores NATURAL JOIN this_week WHERE player = id), 0) AS week_score,
        coalesce((SELECT score FROM scores WHERE player = id AND week = (SELECT week - 604800 FROM this_week)), 0)
            AS last_week_score
        FROM players;
CREATE INDEX standings_by_rank ON standings (league, score DESC, clan);
CREATE INDEX sessions_by_player ON sessions (player, last_used);
CREATE INDEX sessions_by_age ON sessions (last_used);
CREATE INDEX logins_by_player ON logins (player);
CREATE INDEX requests_by_player ON clan_requests (player);
CREATE INDEX feedback_by_player ON feedback (player, time);
DELETE FROM "sqlite_sequence";
INSERT INTO "sqlite_sequence" VALUES('clans',1);
COMMIT;
