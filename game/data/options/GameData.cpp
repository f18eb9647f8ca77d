/*
 * Keeps the shared state that the rest of the game asks for, such as options, game mode and clock,
 * and sets off the loading of the server's data. StepCreate makes the object the shared instance
 * and subscribes StartInit, which runs ReceiveServerData when its event arrives. After StepStart
 * the user interface's messages reach Reaction, which applies the default for the mobile controls
 * or acts on the answer to a message box. Several static methods have a fallback for a time
 * without an instance.
 */
#include "game/interfaces/data/GameData.h"

#include "engine/base/App.h"
#include "engine/base/Calendar.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Prefs.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "game/core/log/ILogger.h"
#include "game/core/tools/Game.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/PlayerDisconnectInfo.h"
#include "game/interfaces/multiplayer/RoomCountryInfo.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/MessageBoxType.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(GameData)

namespace
{
constexpr int64_t secondsPerYear = 365 * 86400;   // the game clock's epoch is 1971, a year after the Unix epoch
}

void GameData::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("steamAppId", m_steamAppId);
}

void GameData::StepCreate()
{
    // Checked before Init and the subscription, so a second object leaves the custom types, the
    // shared instance and the event alone.
    if (*m_instance)
        return Destroy(Here());   // a duplicate from a scene
    Init();
    m_logger->Verbose("GameData registers the room service's custom types");
    RegisterCustomTypes();
    m_instance = Ref<GameData>(*this);
    m_logger->Verbose("GameData waits for the web platform");
    Dispatcher::Subscribe(EventId::AfterWebPlatformDefined, Bind<&GameData::StartInit>(this), 1);
    LoadCulture();
}

void GameData::Init()
{
    m_logger->Verbose("HS: GameData.Init()");
    if (m_inited)
        return;
    m_currentGame = Game::Dustline;
    m_currentInterface = Interface::Dustline;
    m_inited = true;
    m_logger->Verbose("HS: GameData.Init() --> inited = TRUE");
}

void GameData::RegisterCustomTypes()
{
    using Disconnect::PlayerDisconnectInfo, Matchmaking::RoomCountryInfo;
    // Each type has its own letter here and a pair of functions that must agree on the layout; T,
    // D and R are taken, so a further type needs another letter.
    RoomCodec& codec = m_rooms->Codec();
    codec.Register<TankData>('T', &TankData::Serialize, &TankData::Deserialize);
    codec.Register<PlayerDisconnectInfo>('D', &PlayerDisconnectInfo::Serialize, &PlayerDisconnectInfo::Deserialize);
    codec.Register<RoomCountryInfo>('R', &RoomCountryInfo::Serialize, &RoomCountryInfo::Deserialize);
}

void GameData::StepStart() { m_ui->AddSubscriber(*this); }

void GameData::StepDestroy()
{
    // A duplicate that StepCreate turned away must not touch the clock that the real instance
    // uses.
    if (*m_instance != Ref<GameData>(*this))
        return;
    // Lets CurrentTimeStamp go on without an instance, as it then adds the running time to
    // atStart. With a current time of 1000 and a running time of 300, atStart becomes 700, and at
    // a running time of 350 the result is 1050.
    m_clock->atStart = m_clock->current - Time().RealTimeWithSleep();
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
}

void GameData::StartInit(EventId, const EventInfo&)
{
    m_logger->Verbose("HS: GameData.StartInit");
    RunRoutine(ReceiveServerData());
}

void GameData::Reaction(Message message, Params& parameters)
{
    if (message == Message::DataInited)
        ApplyMobileControl();
    else if (message == Message::MessageBoxResult)
        TakeBoxResult(parameters);
}

/// Applies the server's default for the mobile controls, once for each installation. The player may change it later.
void GameData::ApplyMobileControl()
{
    constexpr const char* isApplied = "AlterMobileControl";
    if (Prefs::Int(isApplied) != 0)
        return;
    Log::Info("HS: Альтернативное управление настроено");
    bool alternative = options->stateAlterMobileControl;
    KELGUI::Event(KELEvent::SettingsChanged,
        {SettingsTab::GraphicsAndControlling, GameSettingsParameter::AlterMobileControl, alternative});
    if (alternative)
        KELGUI::Event(KELEvent::SettingsChanged,
            {SettingsTab::GraphicsAndControlling, GameSettingsParameter::CompactConsumables, true});
    // Set after the events and also when the default is off, so a later DataInited doesn't
    // overwrite the player's choice.
    Prefs::Set(isApplied, 1);
}

void GameData::TakeBoxResult(const Params& parameters)
{
    bool isConfirmed = PickByValue<bool>(parameters);
    switch (PickByValue<MessageBoxType>(parameters))
    {
    case MessageBoxType::ServerDataError:
    case MessageBoxType::InternalError:
        return QuitGame();
    case MessageBoxType::IncorrectVersion:
        Log::Error("Incorrect Version: " + Value(isConfirmed).Text());
        // Declining the update leaves the game running; CheckVersion adds the second button only
        // when the update isn't important.
        if (!isConfirmed)
            return;
        OpenMarket();
        return QuitGame();
    // HasArrived shows this box for a lost answer. Yes asks the server again, while No resets the
    // stored ServerId to -1 before quitting.
    case MessageBoxType::Reconnect:
        if (isConfirmed)
            return void(RunRoutine(ReceiveServerData()));
        Prefs::Set("ServerId", -1);
        Prefs::Save();
        return QuitGame();
    default:
        return;
    }
}

void GameData::OpenMarket()
{
    if (options->marketURL.empty())
        return;
    m_logger->Log("Open URL: '{0}'", options->marketURL);
    Http::Manager::OpenDirectURL(options->marketURL);
}

// Static members

Interface GameData::CurInterface() { return *m_instance ? (*m_instance)->m_currentInterface : Interface::Dustline; }

// Keeps just the capitals A to Z of the product's name, so "Dustline" becomes "D"; Hullstorm has a
// fixed short name instead.
std::string GameData::GetInterfaceShortName(Interface product)
{
    if (product == Interface::Hullstorm)
        return "VN";
    std::string name = NameOf(product);
    std::erase_if(name, [](char letter) { return letter < 'A' || letter > 'Z'; });
    return name;
}

/// The lessons are a team battle, also on a server that offers none.
GameMode GameData::Mode()
{
    if (!*m_instance)
        return DefaultGameMode;
    if (*m_gameMode == GameMode::Team || !(*m_instance)->m_sceneManager)
        return *m_gameMode;
    const auto isActiveTutorial = [](const Ref<IMapEntity>& map) {   // CurrentMap changes only after a scene's set-up
        return map->MapType() == MapType::Tutorial && map->Path() == engine::Scenes::ActiveName();
    };
    return std::ranges::any_of((*m_instance)->m_sceneManager->Maps(), isActiveTutorial) ? GameMode::Team : *m_gameMode;
}

// Replaces a mode that the server doesn't offer by the first one on offer, or by DefaultGameMode
// when the list is empty. With Team alone on offer, a request for another mode ends as Team. The
// event goes out only if the stored mode changes.
void GameData::SetMode(GameMode mode)
{
    const std::vector<GameMode>& offered = options->gameModes;
    if (mode == GameMode::Unknown || std::ranges::find(offered, mode) == offered.end())
        mode = offered.empty() ? DefaultGameMode : offered.front();
    if (mode == *m_gameMode)
        return;
    m_gameMode = mode;
    Dispatcher::Send(EventId::GameModeChanged, EventInfo_SimpleEvent(), EventTargetType::Local);
}

int GameData::MaxPing()
{
    bool isMaster = *m_instance && (*m_instance)->m_rooms->IsMaster();
    return isMaster ? options->maxMasterPing : options->maxPing;
}

std::vector<Json> GameData::ConsumableOffers()
{
    std::vector<Json> offers = options->patternOffersList.Items();
    const std::vector<Json>& decals = options->decalOffersList.Items();
    offers.insert(offers.end(), decals.begin(), decals.end());
    return offers;
}

std::string GameData::AuthenticationKey() { return App::Setting("signingKey"); }

void GameData::CriticalError(const std::string& text)
{
    // Reset and saved before the box appears, because the answer to a ServerDataError box quits
    // the game in TakeBoxResult.
    Prefs::Set("ServerId", -1);
    Prefs::Save();
    if (Ref<IUI> ui = Services::Project().Get<IUI>())
        Tell(*ui, Message::MessageBox, {MessageBoxType::ServerDataError, "UI_MB_CriticalError", text, "UI_Quit"});
}

void GameData::QuitGame()
{
    Log::Warning("GameData.QuitGame()");
    App::Quit();
}

// The clock

double GameData::CurrentTimeStamp()
{
    return *m_instance ? m_clock->current : m_clock->atStart + Time().RealTimeWithSleep();
}

double GameData::CorrectedCurrentTimeStamp() { return CurrentTimeStamp() + secondsPerYear; }

// Keeps the moment of receipt beside the time, so GameTimerTick can add what has passed since. A
// server time of 1,700,000,000 is stored as 1,668,464,000, and CorrectedCurrentTimeStamp adds the
// 31,536,000 seconds back.
void GameData::SetClock(int64_t serverTime)
{
    m_clock->serverTime = {serverTime};
    m_clock->receivedAt = Time().RealTimeWithSleep();
    m_clock->timeStamp = m_clock->current = double(serverTime - secondsPerYear);
}

bool GameData::FollowServerTime(int64_t now)
{
    constexpr double longestWay = 60;   // seconds that an answer may have been under way
    // Small differences are left alone, so the clock doesn't jump for a slow answer: 60 seconds
    // off changes nothing, 61 sets it anew. Before ReceiveServerData has started the clock, and
    // for a time of zero or less, nothing happens either.
    if (!m_clock->isRunning || now <= 0 || std::abs(double(now) - CorrectedCurrentTimeStamp()) <= longestWay)
        return false;
    SetClock(now);
    return true;
}

void GameData::GameTimerTick()
{
    // Computed anew from the moment of receipt instead of counting ticks, so late or skipped ticks
    // cause no drift.
    m_clock->current = m_clock->timeStamp + Time().RealTimeWithSleep() - m_clock->receivedAt;
}

bool GameData::IsFirstLaunchTodayApp()
{
    constexpr const char* lastDay = "lastBootInDay";
    // The year is needed as well, since the same day number comes back in each year.
    auto dayOf = [](const std::tm& date) { return std::pair(date.tm_year, date.tm_yday); };
    int now = int(Time().UtcNow().seconds);
    if (dayOf(Time().LocalNow()) == dayOf(Time().Local({Prefs::Int(lastDay)})))   // later, if the clock was wrong
        return false;
    Prefs::Set(lastDay, now);
    Prefs::Save();
    return true;
}
}
