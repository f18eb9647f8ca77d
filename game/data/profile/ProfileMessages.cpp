/*
 * Applies the change sets that the game server sends after a full load, and reacts to messages
 * from the bus. ApplyProfileChanges runs the readers of a full load on just the keys that came,
 * then passes the result on through Announce and, for certain keys, NotifyAboutChanges. Reaction
 * sorts the bus messages to their handlers: HearRequest turns wishes of the UI into server
 * requests, and HearResponse acts on the answers. Message parameters are mostly picked by their
 * type, so the order of values of the same type matters.
 */
#include "game/data/profile/Profile.h"

#include "engine/base/Format.h"
#include "engine/resources/Prefs.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/inject/Services.h"
#include "game/core/bus/PickByName.h"
#include "game/core/json/JsonPrefs.h"
#include "game/core/log/ColoredDebug.h"
#include "game/core/log/Secrets.h"
#include "game/core/text/TextTools.h"
#include "game/data/profile/ProfileFields.h"
#include "game/interfaces/ads/IUniversalAnaliticModule.h"
#include "game/interfaces/chat/IMailBox.h"
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/ServerDataType.h"
#include "game/interfaces/data/TankOwner.h"
#include "game/interfaces/data/link/IWebPageManager.h"
#include "game/interfaces/data/link/Page.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/vehicles/ButtonKey.h"

using namespace engine;

// Change sets from the game server, and reactions to bus messages
namespace KV
{
namespace
{
using Texts = OrderedMap<std::string, std::string>;
using Numbers = OrderedMap<std::string, int>;

/// A change set with one of these keys is followed by ProfileUpdated.
constexpr const char* announced[] = {"TavroSlots", "Gold", "Silver", "NickName", "Email", "Experience",
    "ExperiencePoints", "LastVisit", "CurrentTank", "DoubleExpTavro", "IndividualProductions", "CompletedTutorials",
    "ChatSmileKits", "Tavro", "VipExpiration", "KorvaneOffers"};
}

// TakeFields and TakeLists cope with missing entries. The readers after them would log an error,
// reset values or send an event, so each is called only if its key is in the change set.
void Profile::ApplyProfileChanges(const Json& changes)
{
    m_saves.RepeatRunning();
    TakeFields(changes);
    TakeLists(changes);
    // EmailConfirmed is read here only together with a new Email.
    if (changes.Find("Email"))
        ProfileFields(changes, *m_logger)("EmailConfirmed", m_record.emailConfirmed);
    if (changes.Find("DoubleExpTavro"))
        GetDoubleExpVehiclesList(changes);
    if (const Json* list = changes.Find("IndividualProductions"))
        GetIndividualProductions(*list);
    if (const Json* units = changes.Find("Tavro"))
    {
        m_vehicles.GetVehiclesFromDict(*units);
        // The vehicles must have been read before this. Each newly bought one gets its own event.
        for (const Ref<IUnitHangar>& vehicle : m_vehicles.TakeBought())
            Event(Message::UnitBought, {vehicle});
    }
    if (changes.Find("IsSocialActivated"))
        Event(Message::SocialDisableBlock);
    if (const Json* tasks = changes.Find("DailyTasks"))
        LoadDailyTasks(*tasks);
    if (const Json* info = changes.Find("ClanInfo"))
        ChangeClan(*info);

    // Runs for each change set, whichever keys it has. Without Tavro the units are not an object
    // and the hangar is left alone, and without BlocId the side is passed as -1.
    Announce(changes["Tavro"], nullptr, ExtractOrDefault(changes, "BlocId", -1));
    // One listed key is enough, and several still cause a single ProfileUpdated. A change set with
    // only DailyTasks, for example, does not cause it.
    if (std::ranges::any_of(announced, [&](const char* key) { return changes.Find(key); }))
        NotifyAboutChanges();
    StoredSettings::LoadGameMode(changes);
    TakeNotifications(changes);
}

void Profile::TakeNotifications(const Json& data)
{
    if (const Json* notifications = data.Find("Notifications"))
        Tell(*m_mailBox, Message::ServerDataReceived, {ServerDataType::Notifications, *notifications});
}

/// Sends the new profile data to the subscribers and applies the vehicles. Only a full load has weekly awards.
void Profile::Announce(const Json& units, const Json* weeklyAwards, int side)
{
    // The order is part of the contract with HearServerData. The units come before the weekly
    // awards because both are JSON and the first one is taken as the units. Among the numbers,
    // dailyBonusIndex has place 0, currentVehicle place 1 and side place 2. The flag between them
    // is not a number and does not count.
    Params data{ServerDataType::ProfileData, units};
    if (weeklyAwards)
        data.emplace_back(*weeklyAwards);
    data.insert(data.end(), {m_record.dailyBonusIndex, m_record.dailyBonusIsObtained, m_record.currentVehicle, side});
    HearServerData(data);
}

// Handles the slots and the profile data and ignores other types. For profile data the subscribers
// hear first, then the side and the vehicles are applied, and BalanceChanged comes last.
void Profile::HearServerData(const Params& parameters)
{
    constexpr int sidePlace = 2;   // among the profile's numbers
    const ServerDataType type = PickByValue<ServerDataType>(parameters);
    if (type == ServerDataType::Slots)
    {
        m_startHangarSlots = PickByValue<int>(parameters);
        // The maximum is the length of the list, not a value in it: twelve entries mean at most
        // twelve slots.
        m_maxHangarSlots = int(PickByValue<std::vector<Ref<CurrencyValue>>>(parameters).size());
    }
    else if (type == ServerDataType::ProfileData)
    {
        Event(Message::ServerDataReceived, parameters);
        m_entry.SetSide(PickByValue<int>(parameters, sidePlace));
        if (const Json units = PickByValue<Json>(parameters); units.IsObject())
            m_vehicles.ApplyToHangar(units);
        Event(Message::BalanceChanged);
    }
}

void Profile::LogReaction(Message message, const std::string& parameters) const
{
    ColoredDebug::Log(
        Format("{0}: reacton on '{1}' with parameters '{2}'", Here().Name, message, parameters), this, Colour::Green);
}

void Profile::Reaction(Message message, Params& parameters)
{
    // Only the number of parameters goes into the log here, not their values.
    if (message == Message::AnyKeyPressed || message == Message::ServerPicked ||
        message == Message::PlatformUserLoginned)
        LogReaction(message, std::to_string(parameters.size()));
    switch (message)
    {
    case Message::Button:
        if (PickByValue<ButtonKey>(parameters) == ButtonKey::Support)
            m_webPageManager->OpenPage(Page::Support);
        break;
    case Message::DataRequest:
        HearRequest(parameters);
        break;
    case Message::DataResponse:
        HearResponse(parameters);
        break;
    case Message::WindowClosed:
        if (PickByValue<KELWindow>(parameters) == KELWindow::RankUp)
            ClaimLevelUpAward();
        break;
    case Message::ServerDataReceived:
        HearServerData(parameters);
        break;
    case Message::TutorialComplete:
        m_tutorials.isHangarCompleted = true;
        Event(Message::ProfileUpdated, {m_hangarSlots});   // starts the bank and the productions
        break;
    case Message::AnyKeyPressed:
        m_entry.PressKey();
        break;
    case Message::ServerPicked:
        // Written to storage at once, so the choice does not depend on a later save.
        Prefs::Set("ServerId", PickByValue<int>(parameters));
        Prefs::Save();
        break;
    case Message::LoadMapResponse:
        m_prompts.LeaveHangar();
        m_productions.FindBuffs();   // some may have ended since the last change of the profile
        break;
    case Message::WindowOpened:
        // The tutorial is created when the clan window first opens. The check keeps later openings
        // from creating another one while it exists.
        if (PickByValue<KELWindow>(parameters) == KELWindow::Clans && !m_clanTutorial)
            m_clanTutorial = Services::Project().Create("System/ClanTutorial");
        break;
    case Message::PlatformUserLoginned:
        CheckBloc(true);
        break;
    case Message::PlayerActionRequest:
        HearRating(parameters);
        break;
    case Message::LicenseAccepted:
        m_entry.AcceptLicense();
        break;
    case Message::ClanAction:
        HearClanAction(parameters);
        break;
    case Message::ClanTutorialComplete:
        // Steps count from 0 here, so step 0 is the one saved as ClanTutorial1. The conversion to
        // an unsigned type turns a negative number into a huge one, so this one comparison rejects
        // values on both sides of the range.
        if (size_t step = PickByValue<int>(parameters); step < m_tutorials.clanSteps.size())
            m_tutorials.clanSteps[step] = true;
        break;
    default:
        break;
    }
}

// The request goes out even if there is no analytics module, which is optional.
void Profile::ClaimLevelUpAward()
{
    Event(Message::DataRequest, {DataType::Server, DataKey::GetLevelUpAward});
    if (m_universalAnalitic)
        m_universalAnalitic->TrackLevelAchieved(m_id, m_levelCalculator->Level());
}

// Nickname and side

void Profile::HearRequest(const Params& parameters)
{
    // The requests sent below are DataRequest messages too, but marked for the server. This check
    // keeps the profile from handling its own requests again, which for a nickname would repeat
    // without end.
    if (PickByValue<DataType>(parameters) != DataType::UI)
        return;
    DataKey key = PickByValue<DataKey>(parameters);
    // Only asks for the new name, without the spaces around it. The profile keeps the old one
    // until HearResponse gets a positive answer.
    if (key == DataKey::ChangeNickName)
        Event(Message::DataRequest,
            {DataType::Server, key, Texts{{"nick", std::string(Trimmed(PickByValue<std::string>(parameters)))}}});
    else if (key == DataKey::PickParty)
        m_entry.PickSide(int(PickByValue<TankOwner>(parameters)));
    else if (key == DataKey::SkipNickName)
        Event(Message::DataRequest, {DataType::Server, key});
}

// Takes only answers from the server. A changed and a skipped nickname both lead on to CheckBloc.
void Profile::HearResponse(const Params& parameters)
{
    if (PickByValue<DataType>(parameters) != DataType::Server)
        return;
    const DataKey key = PickByValue<DataKey>(parameters);
    if (key == DataKey::ChangeNickName || key == DataKey::SkipNickName)
        LogReaction(Message::DataResponse, std::to_string(parameters.size()));
    switch (key)
    {
    case DataKey::ChangeNickName:
        // The flag tells whether the server accepted the name, and the name itself is taken from
        // the answer. The break inside this block skips the warning and the message box, which
        // belong to a refusal.
        if (PickByValue<bool>(parameters))
        {
            SetPlayerName(PickByValue<Texts>(parameters).Get("nick"));
            CheckBloc(true);
            break;
        }
        m_logger->Warning("Some error on server! May be incorrect nick name?");
        Event(Message::MessageBox,
            {MessageBoxType::Notification, "UI_MB_IncorrectNickTitle", "UI_MB_IncorrectNickText", "UI_Ok"});
        break;
    case DataKey::PickParty:
        // This log line includes the parameters themselves, so they go through Secrets::Hidden
        // first.
        LogReaction(Message::DataResponse, Secrets::Hidden(ToFullString(parameters)));
        m_entry.SidePicked();
        break;
    case DataKey::SkipNickName:
        CheckBloc(true);
        break;
    case DataKey::RateGameConfirm:
        m_rating.Confirmed();
        break;
    default:
        break;
    }
}

// Rating and clan

void Profile::HearRating(const Params& parameters)
{
    if (PickByValue<PlayerActionRequest>(parameters) != PlayerActionRequest::RateGame)
        return;
    // A number other than 0 means that the player put the rating off. The stars are a number as
    // well, so they are picked by name: 0 with 5 stars calls Rate(5).
    const bool isPutOff = PickByValue<int>(parameters) != 0;
    if (isPutOff)
        m_rating.PutOff();
    else
        m_rating.Rate(PickByName<Message::PlayerActionRequest, int>(parameters, "stars"));
}

void Profile::HearClanAction(const Params& parameters)
{
    // Stays None for actions without a server request here, and then nothing is sent. For an
    // upgrade the flag chooses between buff and consumable: Upgrade with true and 12 sends
    // ClanActionBuffLevelUp with the id 12.
    DataKey key = DataKey::None;
    ClanAction action = PickByValue<ClanAction>(parameters);
    if (action == ClanAction::ReplaceBonus)
        key = DataKey::ClanActionBuffSelect;
    else if (action == ClanAction::Upgrade)
        key = PickByValue<bool>(parameters) ? DataKey::ClanActionBuffLevelUp : DataKey::ClanActionConsumableLevelUp;
    if (key != DataKey::None)
        Event(Message::DataRequest, {DataType::Server, key, Numbers{{"id", PickByValue<int>(parameters)}}});
}
}
