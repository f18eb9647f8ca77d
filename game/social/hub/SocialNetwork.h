#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/net/WebCall.h"
#include "game/interfaces/social/SocialAction.h"
#include "game/interfaces/social/SocialInitializationState.h"
#include "game/interfaces/social/SocialPlatform.h"
#include "game/social/hub/NetworkAnswers.h"
#include "game/social/hub/SocialService.h"

namespace KV
{
class EventInfo;
class IGameData;
class ILogger;
class IProfile;
class ISocialSettings;
class IUI;
enum class EventId : int;
enum class TypeExternalPlatform : int;

/// The base of the services of real networks: a component on the hub's object that hears the login buttons and the wish
/// to post a screenshot, and reads the network's prices from the game options.
class SocialNetwork : public SocialServiceOf<NodeSenderBase>
{
public:
    engine::Ref<KV::SocialNetworkInfo> SocialNetworkInfo() const override;
    /// Posts the next frame that is drawn.
    void ScreenShot(std::string description) { RunRoutine(ShareScreenshot(std::move(description))); }

    void Reaction(Message message, engine::Params& parameters) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

protected:
    struct Traits
    {
        SocialPlatform platform;
        const char* name;
        const char* pictureName = "";
        const char* screenshotText = "";
        bool hasLoginButtons = true;   // false for portals, whose page has logged the player in
    };
    struct UploadAnswer
    {
        engine::Json data;   // null on failure
        std::string text;
    };

    explicit SocialNetwork(const Traits& traits) : m_traits(traits) {}

    /// Without it the service reports an error at its start and stays idle.
    virtual bool HasLibrary() const = 0;
    /// The start step of a service that has its library.
    virtual void StartNetwork() = 0;
    /// Called each time that the game options arrive.
    virtual void PopulatePrices(const engine::Json& prices) {}
    /// Writes the network's log lines for a login or logout button. The account is Undefined for the social window's.
    virtual void LogLoginButton(TypeExternalPlatform account, bool logsIn) const {}
    virtual void LogScreenshot() const;

    bool HasReported(SocialAction action) const;
    int PlayerLevel() const;
    /// Returns the id of the game's group under "vk", "fb" or "ok" in the game options, or an empty text.
    static std::string GameGroup(const char* network);
    void AddGroup(std::string id, std::string name, std::string pictureName, std::string url, bool isMember);
    void SetPlayer(std::string firstName, std::string lastName);
    /// Opens a group's page in the browser. When the player returns, UpdateSocialActivity runs.
    void OpenGroupPage(const std::string& url);
    /// A page's dialogs can't be seen over a full screen.
    static void LeaveFullScreen();
    /// Sends the picture as a JPEG in the field "image". A picture that can't be read fails without a request.
    static Reply<UploadAnswer> UploadToGameServer(const char* path, engine::WebFields form, const std::string& png);

    engine::Injected<ISocialSettings> m_socialSettings;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IGameData> m_gameData;
    engine::Injected<IUI> m_ui;
    engine::Injected<ILogger> m_logger{"socials"};

private:
    void OnOptionsLoaded(EventId, const EventInfo&);
    void OnFocusGained();
    void HearLoginButtons(Message message, const engine::Params& parameters);
    engine::Routine ShareScreenshot(std::string description);

    const Traits m_traits;
    bool m_isAppPageOpened = false;
};
}
