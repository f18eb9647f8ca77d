/*
 * Turns the player's state into the JSON that a save uploads, and takes a full answer of the game
 * server back into the profile. LoadProfile checks the envelope and its data before it changes
 * anything, lays the player's later changes over the answer and hands the result to
 * ApplyLoadedData. That fills the record, the tutorials, the balance, the lists, the clan and the
 * vehicles first and tells the subscribers afterwards. The smaller readers also serve change sets,
 * so TakeFields and TakeLists leave alone whatever the data lacks.
 */
#include "game/data/profile/Profile.h"

#include "game/core/bus/Message.h"
#include "game/core/json/JsonPrefs.h"
#include "game/data/profile/ProfileFields.h"
#include "game/interfaces/ads/KorvaneOffersStatus.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/progression/Task.h"
#include "game/interfaces/social/SocialAction.h"

using namespace engine;

// The stored form of the profile: what a save uploads, and what the game server answers
namespace KV
{
namespace
{
// A number that the entry lacks becomes -1, so an incomplete offer still gets its place in the
// list.
std::vector<SpecialOffer> SpecialOffersOf(const Json& entries)
{
    std::vector<SpecialOffer> offers;
    for (const Json& entry : entries.Items())
    {
        auto number = [&](const char* key) { return ExtractOrDefault(entry, key, -1); };
        SpecialOffer offer;
        offer.innap = entry["innap"];
        offer.end = SaleEnd(entry);
        offer.unitId = number("unitId");
        offer.camouflageId = number("camouflageId");
        offer.decalId = number("decalId");
        offer.specialOfferId = number("specialOfferId");
        offer.alreadyBuyOfTimes = number("alreadyBuyOfTimes");
        offer.buyOfTimes = number("buyOfTimes");
        offers.push_back(offer);
    }
    return offers;
}
}

// This is also the snapshot that WithLaterChanges compares with the uploaded save. An entry must
// therefore come out the same as long as its source has not changed, or it would count as a later
// change.
Json Profile::PrepareForSave() const
{
    auto listOf = [](const std::vector<int>& numbers) { return Json::List({numbers.begin(), numbers.end()}); };
    // Productions are keyed by their position as text: the first one is stored under "0", the
    // second under "1".
    Json productions = Json::Object();
    for (size_t i = 0; i < m_productions.All().size(); ++i)
        productions.Set(std::to_string(i), m_productions.All()[i]);
    Json statistics = Json::Object();
    for (const auto& [name, count] : m_battleStatistics->OverallBattleStats())
        statistics.Set(name, int64_t(count));

    Json data = Json::Object({{"Gold", m_balance->Gold()}, {"Silver", m_balance->Silver()},
        {"DoubleExpTavro", listOf(m_doubleExpVehicles)}, {"CompletedTutorials", listOf(m_tutorials.accomplished)},
        {"IndividualProductions", productions}, {"OverallBattleStatisticsJson", statistics.Write()},
        {"LaunchesCount", m_record.launchesCount}, {"TutorialIndex", m_tutorials.index}});
    // The keys count from 1 and the steps from 0, so clanSteps[0] is stored as ClanTutorial1. A
    // finished step is written as 1, the one value that LoadTutorials reads back as finished.
    for (size_t i = 0; i < m_tutorials.clanSteps.size(); ++i)
        data.Set("ClanTutorial" + std::to_string(i + 1), int(m_tutorials.clanSteps[i]));
    data.Set("ClanNews", m_record.clanNews);
    data.Set("NextDayServerTime", m_record.nextDayTimestamp);
    data.Set("Achievements", m_record.achievements);
    data.Set("LanguageIndex", m_settings.Language());
    data.Set("GameMode", int(GameData::Mode()));
    return data;
}

/// Returns false, without changing anything, when an essential key is missing.
bool Profile::LoadProfile(const Json& envelope)
{
    if (!envelope.IsObject())
    {
        m_logger->Error("Can't get profile data for loading!");
        return false;
    }
    // The timestamp only has to be readable here. Its value is not kept.
    const bool hasTimestamp = Convert<int64_t>(envelope["timestamp"]).has_value();
    std::optional<int> id = Convert<int>(envelope["playerId"]);
    const Json& data = envelope["data"];
    if (!data.IsObject() || !hasTimestamp || !id)
    {
        m_logger->Error("Can't get 'data', 'timestamp' or 'playerId' from profile data for loading!");
        return false;
    }
    if (!IsComplete(data))
        return false;
    // The exchange stores the new id and returns the old one, so the comparison is with the player
    // loaded before. If m_id was 7 and the answer says 9, the vehicles and the clan of player 7
    // are dropped. Otherwise LoadClan would update the old player's clan instead of creating one.
    // A reload for the same player keeps both.
    if (std::exchange(m_id, *id) != *id)
    {
        m_vehicles.Forget();
        m_clan = nullptr;
    }
    // The later changes are collected from the current members, so this has to happen before
    // ApplyLoadedData overwrites them.
    ApplyLoadedData(WithLaterChanges(data));
    return true;
}

// Finds the first essential key that is absent or invalid and logs only that one. The defaults are
// chosen to fail the same test as a bad value: a missing Experience reads as -1 and is refused,
// while a stored 0 passes. Tavro needs at least one entry.
bool Profile::IsComplete(const Json& data) const
{
    const char* missing = ExtractOrDefault(data, "NickName", "").empty() ? "NickName"
        : ExtractOrDefault(data, "Experience", -1) < 0                   ? "Experience"
        : ExtractOrDefault(data, "LastVisit", -1.0) < 0                  ? "LastVisit"
        : ExtractOrDefault(data, "CurrentTank", -1) < 0                  ? "CurrentTank"
        : !data["Tavro"].IsObject() || data["Tavro"].Count() == 0        ? "Tavro"
                                                                         : nullptr;
    if (missing)
        m_logger->Error("Can't read {0} value", missing);
    return !missing;
}

/// Only the client changes these entries, so what has changed since the save was posted is newer than its answer.
Json Profile::WithLaterChanges(Json stored) const
{
    // Compares the present state with the last upload, not with the answer. If TutorialIndex was
    // uploaded as 3 and is 4 by now, the 4 replaces the answer's 3. An entry that has not changed
    // since the upload is left as the server sent it.
    const Json now = PrepareForSave();
    const Json& saved = m_saves.Uploaded();
    for (const char* key : {"CompletedTutorials", "TutorialIndex", "ClanTutorial1", "ClanTutorial2", "ClanTutorial3",
             "ClanTutorial4", "ClanTutorial5", "LanguageIndex"})
        if (now[key] != saved[key])
            stored.Set(key, now[key]);
    // The statistics are saved as text under one key but loaded as JSON from another, so the newer
    // text is parsed before it goes into the answer.
    constexpr const char* statistics = "OverallBattleStatisticsJson";
    if (now[statistics] != saved[statistics])
        stored.Set("OverallBattleStatistics", Json::Parse(now[statistics].Text()).value_or(Json()));
    return stored;
}

void Profile::ApplyLoadedData(const Json& data)
{
    const ProfileFields fields(data, *m_logger);
    // The field readers skip missing entries, so without a fresh record the values of the previous
    // load would stay.
    m_record = PlayerRecord();
    LoadTutorials(fields);
    TakeFields(data);
    TakeLists(data);
    GetDoubleExpVehiclesList(data);
    GetIndividualProductions(data["IndividualProductions"]);
    GetSocialActivity(data["SocialActivity"]);
    StoredSettings::LoadGameMode(data);
    // Copied after TakeFields has read IsSocialActivated. A later change set can update
    // socialActivated but leaves this copy as it was at the load.
    m_record.wasSocialActivatedAtLoad = m_record.socialActivated;

    fields("eula", m_entry.isLicenseAccepted);
    if (Extract(data, "isServerLogsEnabled", m_isServerLogsEnabled, false))
        m_logger->Log("isServerLogsEnabled set to {0}", m_isServerLogsEnabled);
    fields("EmailConfirmed", m_record.emailConfirmed)("LaunchesCount", m_record.launchesCount)(
        "DailyBonusIndex", m_record.dailyBonusIndex);
    m_record.achievements = data["Achievements"];
    m_prompts.clanNotification = data["ClanNotification"];
    if (const Json* awards = data.Find("weeklyAwards"))
        m_prompts.weeklyAwards = *awards;
    // The current language is the default, so an answer without the entry does not switch it.
    m_settings.LoadLanguage(ExtractOrDefault(data, "LanguageIndex", m_settings.Language()));
    TakeNotifications(data);   // their texts are put together in that language

    m_battleStatistics->SetOverallStats(data["OverallBattleStatistics"]);
    if (const Json* info = data.Find("ClanInfo"))
        LoadClan(*info);
    if (const Json* tasks = data.Find("DailyTasks"))
        LoadDailyTasks(*tasks);

    // The vehicles are read and their times clamped before Announce, which applies the same units
    // to the hangar.
    m_vehicles.GetVehiclesFromDict(data["Tavro"]);
    m_vehicles.ClampModuleReadyTimes();
    // HearServerData applies units only if they are a JSON object, which this value is not. The
    // subscribers still get their event.
    const Json unchanged;   // a running battle keeps its vehicles as they are
    Announce(m_sceneManager->InBattle() ? unchanged : data["Tavro"], &m_prompts.weeklyAwards,
        ExtractOrDefault(data, "BlocId", -1));
    NotifyAboutChanges();
    m_settings.LoadLogLevels(data["Debug"]);
}

/// The list of accomplished ones follows with the other lists.
void Profile::LoadTutorials(const ProfileFields& fields)
{
    // Cleared here because TakeLists leaves the list untouched when the data has no
    // CompletedTutorials.
    m_tutorials.accomplished.clear();
    int index = 0;
    fields("TutorialIndex", index);
    m_tutorials.LoadIndex(index);
    for (size_t i = 0; i < m_tutorials.clanSteps.size(); ++i)
    {
        // Starts at 0 for each step, so a missing entry or a value other than 1 marks the step as
        // not completed.
        int isCompleted = 0;
        fields(("ClanTutorial" + std::to_string(i + 1)).c_str(), isCompleted);
        m_tutorials.clanSteps[i] = isCompleted == 1;
    }
}

// Readers shared by full loads and change sets

void Profile::TakeBalance(const Json& data)
{
    // A currency that is missing or not whole keeps its present amount, and the others are still
    // read. An amount of 12.5, for example, is logged and skipped.
    for (auto [key, type] : {std::pair("Gold", CurrencyType::Gold), std::pair("Silver", CurrencyType::Silver),
             std::pair("ExperiencePoints", CurrencyType::Exp)})
    {
        const Json* amount = data.Find(key);
        if (amount && amount->IsWhole())   // money is never rounded
            m_balance->Item(type).SetAmount(amount->Whole());
        else if (amount)
            m_logger->Error("the profile's {0} is not a whole number", key);
    }
    // Runs after each reading, even if the data held none of the amounts.
    m_balance->Init();
}

void Profile::TakeFields(const Json& data)
{
    constexpr int mostHangarSlots = 100;   // ten times as many as there are cars. Each empty one has a card
    const ProfileFields fields(data, *m_logger);
    TakeBalance(data);
    // Name and experience are set through methods, so these variables start with the current
    // values. A missing entry then hands back what is already there.
    std::string name = m_playerName;
    int experience = m_levelCalculator->Expa();
    fields("TavroSlots", m_hangarSlots)("NickName", name)("Experience", experience);
    // An entry of 150 gives 100 slots. Smaller numbers pass unchanged.
    m_hangarSlots = std::min(m_hangarSlots, mostHangarSlots);
    SetPlayerName(name);
    m_levelCalculator->SetExperience(experience);

    fields("Email", m_record.email);
    fields("NickEntered", m_record.nickEntered);
    fields("NickRejected", m_record.nickRejected);
    fields("SendConversionAllowed", m_record.sendConversionAllowed);
    fields("LastVisit", m_record.lastVisit);
    fields("CurrentTank", m_record.currentVehicle);
    fields("VipExpiration", m_record.vipExpiration);
    fields("NextDayServerTime", m_record.nextDayTimestamp);
    fields("EndBanTimeForJoinClan", m_record.endBanTimeForJoinClan);
    fields("ClanNews", m_record.clanNews);
    fields("LastLevelUpAward", m_record.lastLevelUpAward);
    m_record.lastLevelUpAward = std::max(m_record.lastLevelUpAward, 0);   // each level since then has a window
    fields("DaysInARow", m_record.daysInARow);
    fields("DailyBonusIsObtained", m_record.dailyBonusIsObtained);
    fields("IsGameRated", m_record.isGameRated);
    fields("IsSocialActivated", m_record.socialActivated);
}

// A list that is present replaces the old one entirely, so an empty list clears it. A missing list
// changes nothing.
void Profile::TakeLists(const Json& data)
{
    const ProfileFields fields(data, *m_logger);
    fields("CompletedTutorials", m_tutorials.accomplished);
    fields("ChatSmileKits", m_chatSmileKits);
    fields("DisabledInnaps", m_disabledInnaps);
    if (const Json* offers = data.Find("SpecialOffers"))
        m_specialOffers = SpecialOffersOf(*offers);
    if (const Json* offers = data.Find("KorvaneOffers"))
        LoadKorvaneOffers(*offers);
}

// The check is here to log an absent list, which ProfileFields would pass over silently. A full
// load therefore calls this unconditionally, and a change set only if it has the key.
void Profile::GetDoubleExpVehiclesList(const Json& data)
{
    if (!data["DoubleExpTavro"].IsList())
        return m_logger->Error("No doubleExp vehicles loaded");
    ProfileFields(data, *m_logger)("DoubleExpTavro", m_doubleExpVehicles);
}

void Profile::GetIndividualProductions(const Json& list)
{
    if (!list.IsList())
        return m_logger->Error("No IndividualProductions vehicles loaded");
    m_productions.Set(list.Items());
}

// Without a list the known actions stay. With one they are replaced, and names that can't be
// parsed are logged and left out.
void Profile::GetSocialActivity(const Json& list)
{
    if (!list.IsList())
        return;
    m_socialActivity.clear();
    for (const Json& action : list.Items())
        if (std::optional<KV::SocialAction> known = Parse<KV::SocialAction>(action.Text()))
            m_socialActivity.push_back(*known);
        else
            m_logger->Log("cant parse socialactivity: {0}", action.Text());
}

// Replaces all tasks, and a missing freeReplaces becomes 0 instead of keeping its old value. The
// tasks are keyed by slot as text: the key is wrapped in a Json so that Convert can read it as a
// number, and one that can't be read gives slot 0.
void Profile::LoadDailyTasks(const Json& tasks)
{
    m_freeReplaces = ExtractOrDefault(tasks, "freeReplaces", 0);
    m_tasks.clear();
    for (const auto& [slot, task] : tasks["tasks"].Members())
        m_tasks.push_back(Tasks::Task::Create(Convert<int>(Json(slot)).value_or(0), task));
    Event(Message::DailyTasksUpdated);
}

// Clearing first means that a game absent from the new offers loses its status, as does one whose
// status can't be parsed. Upper and lower case in the status make no difference.
void Profile::LoadKorvaneOffers(const Json& offers)
{
    m_record.korvaneOffers.Clear();
    for (const auto& [game, offer] : offers.Members())
        if (std::optional<KorvaneOffersStatus> status =
                Parse<KorvaneOffersStatus>(offer["status"].Text(), ParseRules::AnyCase))
            m_record.korvaneOffers.Set(game, *status);
        else
            m_logger->Error("Can't parse offer state for game " + game);
}

// Clan

void Profile::LoadClan(const Json& info)
{
    // An empty object means that the player has no clan. A known clan is updated in place, so
    // whoever holds a reference to it sees the new data. ClanRefresh is sent in each of these
    // cases.
    Ref<JsonPrefs> prefs = New<JsonPrefs>(info);
    if (info.Count() == 0)
        m_clan = nullptr;
    else if (m_clan)
        m_clan->UpdateData(*prefs);
    else
        m_clan = Clan::Create(*prefs, m_dataContainer.TheRef(), m_mainData.TheRef());
    Event(Message::ClanRefresh);
}

/// A change set can update or remove the clan, but not add one.
void Profile::ChangeClan(const Json& info)
{
    // Membership is checked after the update, against the new member list: if the player's own id
    // is gone from it, the clan is dropped. The event follows even if there was no clan to change.
    if (m_clan)
    {
        m_clan->UpdateData(*New<JsonPrefs>(info));
        if (!m_clan->HasMember(m_id))
            m_clan = nullptr;
    }
    Event(Message::ClanRefresh);
}

// Derives the login flags from the record, so NickRejected and NickEntered must have been read
// before.
void Profile::ApplyPlayerInfo()
{
    m_prompts.PrepareTutorial(Here());   // a child of the profile, so that it survives scene changes
    m_inited = true;
    m_entry.isLoginSkipped = m_record.nickRejected;
    m_entry.isNewUser = !m_record.nickEntered;
}

// The flags are set before ProfileUpdated goes out, so its listeners already find the profile
// marked as initialised.
void Profile::NotifyAboutChanges()
{
    ApplyPlayerInfo();
    Event(Message::ProfileUpdated, {m_hangarSlots});
    m_prompts.ShowLateNews();
}
}
