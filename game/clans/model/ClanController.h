#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/clans/IClanController.h"

namespace engine
{
class Json;
}

namespace KV
{
class IDataContainer;
class IDataHandler;
class IFireBase;
class ILocalization;
class ILogger;
class IMainData;
class IProfile;
class IUI;
class IWebPageManager;
class JsonPrefs;
enum class ClanAction : int;
enum class DataKey : int;
enum class MessageBoxType : int;

/// Turns the clan screens' actions into server requests, web pages and windows, and shows the results. The player's
/// clan itself is stored in the profile.
class ClanController final : public NodeSenderBase, public virtual IClanController
{
public:
    void Reaction(Message message, engine::Params& parameters) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    using Form = engine::OrderedMap<std::string, std::string>;

    void OnClanAction(ClanAction action, const engine::Params& parameters);
    void OnPlayerAction(const engine::Params& parameters);
    void OnResponse(const engine::Params& parameters);
    void OnAnswer(DataKey key, bool success, const JsonPrefs& answer);
    void Request(DataKey key, const Form& form = {});

    void FollowClan();
    void OpenClans();
    void ShowClansOrBox();
    void WarnOfUpkeep();
    void ShowNotifications(const engine::Json& notifications);
    void ShowEntryOutcome(DataKey key, const JsonPrefs& answer);
    void ShowError(DataKey key, const std::string& reason);
    static void ShowBox(MessageBoxType type, const std::string& text, const std::string& button = "UI_OK");

    engine::Injected<IDataHandler> m_dataHandler;
    engine::Injected<IDataContainer> m_dataContainer;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IUI> m_ui;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IWebPageManager> m_webPageManager;
    engine::Injected<ILocalization> m_localization;
    engine::Injected<IFireBase> m_fireBase;
    engine::Injected<ILogger> m_logger{"clan"};

    bool m_needWindowClans = false;   // the clan screens open once the profile is saved
};
}
