#include "game/data/profile/Profile.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/drawing/TextLayout.h"
#include "game/core/json/JsonPrefs.h"
#include "game/core/log/LogsManager.h"
#include "game/interfaces/ads/KorvaneOffersStatus.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/economy/Buff.h"
#include "game/interfaces/economy/GlobalMapTypeProduct.h"
#include "game/interfaces/economy/IControllerForItemProduction.h"
#include "game/interfaces/economy/ProductData.h"
#include "game/interfaces/economy/Productions.h"
#include "game/interfaces/progression/Task.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "game/interfaces/social/SocialAction.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/SystemLanguage.h"

using namespace engine;

// Loading the profile from the game server's answer
namespace KV
{
/// Returns false, without changing anything, when an essential key is missing.
bool Profile::LoadProfile(const Json& envelope)
{
    if (!envelope.IsObject())
    {
        m_logger->Error("Can't get profile data for loading!");
        return false;
    }
    std::optional<int64_t> timestamp = Convert<int64_t>(envelope["timestamp"]);
    std::optional<int> id = Convert<int>(envelope["playerId"]);
    const Json& data = envelope["data"];
    if (!data.IsObject() || !timestamp || !id)
    {
        m_logger->Error("Can't get 'data', 'timestamp' or 'playerId' from profile data for loading!");
        return false;
    }
    if (!IsComplete(data))
        return false;
    if (std::exchange(m_id, *id) != *id)
    {
        ForgetVehicles();
        m_clan = nullptr;
    }
    ApplyLoadedData(WithLaterChanges(data));
    m_lastProfileSaveTimestamp = *timestamp;
    return true;
}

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
    const Json now = PrepareForSave();
    for (const char* key : {"CompletedTutorials", "TutorialIndex", "ClanTutorial1", "ClanTutorial2", "ClanTutorial3",
             "ClanTutorial4", "ClanTutorial5", "LanguageIndex"})
        if (now[key] != m_saved[key])
            stored.Set(key, now[key]);
    constexpr const char* statistics = "OverallBattleStatisticsJson";
    if (now[statistics] != m_saved[statistics])
        stored.Set("OverallBattleStatistics", Json::Parse(now[statistics].Text()).value_or(Json()));
    return stored;
}

void Profile::ApplyLoadedData(const Json& data)
{
    m_record = PlayerRecord();
    TakeFields(data);
    TakeLists(data);
    GetDoubleExpVehiclesList(data["DoubleExpTavro"]);
    GetIndividualProductions(data["IndividualProductions"]);
    GetSocialActivity(data["SocialActivity"]);
    LoadGameMode(data);
    m_record.isSocialActivated = m_record.socialActivated;

    Take(data, "eula", m_licenseAccepted);
    Take(data, "EmailConfirmed", m_record.emailConfirmed);
    if (Extract(data, "isServerLogsEnabled", m_isServerLogsEnabled, false))
        m_logger->Log("isServerLogsEnabled set to {0}", m_isServerLogsEnabled);
    Take(data, "LaunchesCount", m_record.launchesCount);
    Take(data, "DailyBonusIndex", m_record.dailyBonusIndex);
    Take(data, "TutorialIndex", m_record.tutorialIndex);
    m_hangarTutorialCompleted = m_record.tutorialIndex > 1;
    m_record.tutorialIndex = std::min(m_record.tutorialIndex, 2);
    for (size_t i = 0; i < m_record.clanTutorials.size(); ++i)
        m_record.clanTutorials[i] = ExtractOrDefault(data, "ClanTutorial" + std::to_string(i + 1), 0) == 1;
    m_record.achievements = data["Achievements"];
    m_record.clanNotification = data["ClanNotification"];
    if (const Json* awards = data.Find("weeklyAwards"))
        m_weeklyAwards = *awards;

    m_battleStatistics->SetOverallStats(data["OverallBattleStatistics"]);
    LoadLanguage(ExtractOrDefault(data, "LanguageIndex", int(m_localization->CurrentLanguage())));
    if (const Json* info = data.Find("ClanInfo"))
        LoadClan(*info);
    if (const Json* tasks = data.Find("DailyTasks"))
        LoadDailyTasks(*tasks);

    GetVehiclesFromDict(data["Tavro"], false);
    ClampModuleReadyTimes();
    const Json unchanged;   // a running battle keeps its vehicles as they are
    Announce(
        m_sceneManager->InBattle() ? unchanged : data["Tavro"], &m_weeklyAwards, ExtractOrDefault(data, "BlocId", -1));
    NotifyAboutChanges();
    LoadLogLevels(data["Debug"]);
}

// Readers shared by full loads and change sets

void Profile::TakeBalance(const Json& data)
{
    for (auto [key, type] : {std::pair("Gold", CurrencyType::Gold), std::pair("Silver", CurrencyType::Silver),
             std::pair("ExperiencePoints", CurrencyType::Exp)})
    {
        const Json* amount = data.Find(key);
        if (amount && amount->IsWhole())   // money is never rounded
            m_balance->Item(type).SetAmount(amount->Whole());
        else if (amount)
            m_logger->Error("the profile's {0} is not a whole number", key);
    }
    m_balance->Init();
}

void Profile::TakeFields(const Json& data)
{
    TakeBalance(data);
    Take(data, "TavroSlots", m_hangarSlots);
    std::string name = m_playerName;
    Take(data, "NickName", name);
    SetPlayerName(name);
    int experience = m_levelCalculator->Expa();
    Take(data, "Experience", experience);
    m_levelCalculator->SetExperience(experience);

    Take(data, "Email", m_record.email);
    Take(data, "NickEntered", m_record.nickEntered);
    Take(data, "NickRejected", m_record.nickRejected);
    Take(data, "SendConversionAllowed", m_record.sendConversionAllowed);
    Take(data, "LastVisit", m_record.lastVisit);
    Take(data, "CurrentTank", m_record.currentVehicle);
    Take(data, "VipExpiration", m_record.vipExpiration);
    Take(data, "NextDayServerTime", m_record.nextDayTimestamp);
    Take(data, "EndBanTimeForJoinClan", m_record.endBanTimeForJoinClan);
    Take(data, "LastLevelUpAward", m_record.lastLevelUpAward);
    Take(data, "DaysInARow", m_record.daysInARow);
    Take(data, "DailyBonusIsObtained", m_record.dailyBonusIsObtained);
    Take(data, "IsGameRated", m_record.isGameRated);
    Take(data, "IsSocialActivated", m_record.socialActivated);
}

void Profile::TakeLists(const Json& data)
{
    TakeList(data, "CompletedTutorials", m_record.accomplishedTutorials);
    TakeList(data, "ChatSmileKits", m_chatSmileKits);
    TakeList(data, "DisabledInnaps", m_disabledInnaps);
    if (const Json* offers = data.Find("SpecialOffers"))
        LoadSpecialOffers(*offers);
    if (const Json* offers = data.Find("KorvaneOffers"))
        LoadKorvaneOffers(*offers);
}

void Profile::GetDoubleExpVehiclesList(const Json& list)
{
    if (!list.IsList())
        return m_logger->Error("No doubleExp vehicles loaded");
    m_doubleExpVehicles = ReadList<int>(list, "DoubleExpTavro");
}

void Profile::GetIndividualProductions(const Json& list)
{
    if (!list.IsList())
        return m_logger->Error("No IndividualProductions vehicles loaded");
    m_individualProduct = list.Items();
    FindBuyingBuffs();
}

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

void Profile::LoadGameMode(const Json& data)
{
    if (!data.Find("GameMode"))
        return;
    const auto mode = GameMode(ExtractOrDefault(data, "GameMode", int(GameData::Mode())));
    GameData::SetMode(IsMember(mode) ? mode : GameData::DefaultGameMode);
}

void Profile::LoadDailyTasks(const Json& tasks)
{
    m_freeReplaces = ExtractOrDefault(tasks, "freeReplaces", 0);
    m_tasks.clear();
    for (const auto& [slot, task] : tasks["tasks"].Members())
        m_tasks.push_back(Tasks::Task::Create(Convert<int>(Json(slot)).value_or(0), task));
    Event(Message::DailyTasksUpdated);
}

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

void Profile::LoadSpecialOffers(const Json& offers)
{
    m_specialOffers.clear();
    for (const Json& entry : offers.Items())
    {
        auto number = [&](const char* key, int fallback = -1) { return ExtractOrDefault(entry, key, fallback); };
        SpecialOffer offer;
        offer.innap = entry["innap"];
        offer.endTime = number("endTime", 0);
        offer.unitId = number("unitId");
        offer.camouflageId = number("camouflageId");
        offer.decalId = number("decalId");
        offer.specialOfferId = number("specialOfferId");
        offer.alreadyBuyOfTimes = number("alreadyBuyOfTimes");
        offer.buyOfTimes = number("buyOfTimes");
        m_specialOffers.push_back(offer);
    }
}

/// Collects the buffs bought on the global map that have not expired.
void Profile::FindBuyingBuffs()
{
    m_buyingBuffs.clear();
    Ref<ProductData> catalogue = m_controllerForItemProduction->ProductionData();
    if (!catalogue)
        return;
    int64_t now = CutLong(GameData::CorrectedCurrentTimeStamp());
    for (const Json& own : m_individualProduct)
        for (const Ref<Productions>& production : catalogue->ProductionsData())
            if (production->TypeProduct == GlobalMapTypeProduct::buyingBuff &&
                production->Id == ExtractOrDefault(own, "id", 0) &&
                ExtractOrDefault(own, "cooldown", int64_t(0)) > now &&
                std::ranges::find(m_buyingBuffs, production->buff->buffId) == m_buyingBuffs.end())
                m_buyingBuffs.push_back(production->buff->buffId);
}

// Clan

void Profile::LoadClan(const Json& info)
{
    const Ref<KV::Clan> former = m_clan;
    Ref<JsonPrefs> prefs = New<JsonPrefs>(info);
    if (info.Count() == 0)
        m_clan = nullptr;
    else if (former)
        m_clan->UpdateData(*prefs);
    else
        m_clan = Clan::Create(*prefs, m_dataContainer.TheRef(), m_mainData.TheRef());
    Event(Message::ClanRefresh);
    // The answer to the player's own wish to leave is a change set, so he didn't leave it in the game.
    if (former && !m_clan && !m_sceneManager->InBattle())
        Event(Message::MessageBox,
            {MessageBoxType::Notification, "UI_MB_Clan_Title",
                m_localization->Localize("UI_MB_ClanLost_Text", EscapeMarkup(former->Name())), "UI_OK"});
}

/// A change set can update or remove the clan, but not add one.
void Profile::ChangeClan(const Json& info)
{
    if (m_clan)
    {
        m_clan->UpdateData(*New<JsonPrefs>(info));
        if (!m_clan->HasMember(m_id))
            m_clan = nullptr;
    }
    Event(Message::ClanRefresh);
}

// Language, log levels and login state

void Profile::LoadLanguage(int language)
{
    const std::vector<SystemLanguage>& available = m_localization->AvailableLanguages();
    auto found = std::ranges::find(available, SystemLanguage(language));
    if (found == available.end())
        found = std::ranges::find(available, m_localization->CurrentLanguage());
    if (found == available.end())
        return;
    const int place = int(found - available.begin());
    // At the start the game has the device's language, of which the options don't know yet.
    if (*found == m_localization->CurrentLanguage() && place == m_options->LanguageIndex())
        return;
    Params change{SettingsTab::Main, GameSettingsParameter::Language, place};
    m_options->Reaction(Message::UISettingChange, change);
}

void Profile::LoadLogLevels(const Json& channels)
{
    for (const Json& entry : channels.Items())
        if (Ref<Logger::ChannelOptions> channel = m_logsManager->GetChannel(entry["channel"].Text()))
            channel->level = ExtractOrDefault(entry, "level", Logger::LogLevel(channel->level));
}

void Profile::ApplyPlayerInfo()
{
    // The tutorial is a child of the profile, so that it survives scene changes.
    bool needsTutorial = !m_hangarTutorialCompleted || VehicleStatus(lastTutorialVehicle) < Status::Examined;
    if (needsTutorial && !m_hangarTutorial)
        m_hangarTutorial = Services::Project().Create("System/HangarTutorial", {.parent = Here()});
    m_inited = true;
    m_skipLogin = m_record.nickRejected;
    m_newUser = !m_record.nickEntered;
}

void Profile::NotifyAboutChanges()
{
    ApplyPlayerInfo();
    Event(Message::ProfileUpdated, {m_hangarSlots});
}
}
