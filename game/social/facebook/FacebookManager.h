#pragma once

#include "engine/base/Global.h"
#include "engine/base/objects/Action.h"
#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/social/facebook/IFacebookSdk.h"

enum class Game : int;

namespace KV
{
class EventInfo;
class IGameData;
class IProfile;
class IUI;
enum class EventId : int;

/// Facebook's work in the hangar: logs in automatically, loads the friends who play, posts the player's score, watches
/// the permissions and shares the game's page. It is idle without the library.
class FacebookManager final : public NodeSenderBase
{
public:
    struct FacebookPermission
    {
        std::string Name;
        std::string Status;

        static FacebookPermission From(const engine::Json& entry);
        bool operator==(const FacebookPermission&) const = default;
        size_t Hash() const;
    };

    /// Where the network has a game of the product line.
    struct AppAddresses
    {
        std::string appNamespace;   // follows the address of the network's app canvas
        std::string inviteUrl;   // no game has one yet
    };

    /// Invitations earn no bonus, so nothing raises this yet.
    static inline engine::Global<engine::Action<>> OnLastInviteChanged;

    /// None outside the hangar.
    static engine::Ref<FacebookManager> Instance() { return *m_instance; }
    static std::vector<std::string> ReadPermissions() { return {"public_profile", "email"}; }
    static bool IsBonusForInviteAvailable() { return false; }
    /// Returns none for a game that has no app at the network.
    static std::optional<AppAddresses> AddressesOf(Game game);
    static std::string UserId();
    static std::string AvatarUrl();
    static void CheckPermission(const FacebookPermission& permission, std::function<void(bool isListed)> done);
    /// Shares the link to the game. The network takes no text or picture from the game.
    static void Post();

    void OnFacebookButtonClicked();
    std::vector<std::string> GetFriendsAppUsersIds() const;
    bool IsFirstLogin() const;
    static bool IsAutologinUse();
    static void EnableAutologin() { SetAutologin(true); }
    static void DisableAutologin() { SetAutologin(false); }
    static void ActivateFacebook() { SetAutologin(true); }

    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    static void SetAutologin(bool isOn);
    void StartInit(EventId, const EventInfo&);
    void OnInitComplete();
    engine::Routine LogIn();
    void OnLoggedIn();
    engine::Routine LoadScores();
    engine::Routine SendScores();
    engine::Routine CheckPermissions();
    void ShareLink();

    bool m_hangarInitialized = false;
    bool m_isInitialized = false;
    int m_scoresReceiveRetries = 0;
    engine::Json m_scores;   // of the friends who play, and of the player

    engine::Injected<IFacebookSdk> m_sdk{engine::Optional};
    engine::Injected<IProfile> m_profile;
    engine::Injected<IGameData> m_gameData;
    engine::Injected<IUI> m_ui;

    static inline engine::Global<engine::Ref<FacebookManager>> m_instance;
};
}
