/*
 * Declares the VK network for a game that runs inside VK's page. Identity comes from the launch
 * parameters, which are read when the network starts, while names, friends and the app's record
 * arrive later through calls to the API. Code that needs the latter should wait for the login
 * signal, which Init gives after the last of them. Prices are set separately, through
 * PopulatePrices.
 */
#pragma once

#include "game/social/hub/SocialNetwork.h"
#include "game/social/vk/VKData.h"
#include "game/social/web/WebTools.h"

namespace KV
{
class ISceneManager;
class ITapJoy;

/// VK in a browser build. The launch parameters in the page's address identify the player, and the page makes the calls
/// of VK's API.
class VKManager final : public SocialNetwork
{
public:
    using UploadResult = std::function<void(std::string text)>;

    // There is nothing to log in to by hand, as the player is known from the page's address.
    VKManager() : SocialNetwork({.platform = SocialPlatform::Vkontakte, .name = "ВК", .hasLoginButtons = false}) {}

    /// None unless VK's page hosts the game.
    static engine::Ref<VKManager> Instance() { return *m_instance; }

    // The launch parameters
    std::string UserId() const { return m_urlVars.Get("viewer_id"); }
    std::string API_id() const { return m_urlVars.Get("api_id"); }
    // Sent to the game server's login as the signature, next to the player's and the app's ids.
    std::string AuthKey() const { return m_urlVars.Get("auth_key"); }
    std::string AccessToken() const { return m_urlVars.Get("access_token"); }

    // Its fields are empty until Init has received the player's record.
    const VKData& MyData() const { return m_myData; }
    std::string Uid() const override { return UserId(); }
    std::string AvatarUrl() const override;
    engine::OrderedMap<std::string, std::string> GetAuthParams() const override;
    std::vector<std::string> GetFriendsAppUsersIds() const override { return m_friendsAppUsers; }
    void InviteFriend() override;
    void UpdateSocialActivity() override { RunRoutine(ReportActivity()); }

    // The result may be null for an unknown item, so test it before use, as OnGiveMoney does.
    engine::Ref<SocialPrice> GetPriceById(const std::string& itemID) const override { return m_prices.Get(itemID); }
    std::string GetPriceStringById(const std::string& itemID) const override;
    void ShowPayment(const std::string& itemID) override;

    void PostNewLevelToWall() override;
    void PostAchievement(AchievementId achievement, const std::string& text) override;
    void Post(const std::string& text, const std::string& png) override;
    /// Saves a picture in the player's wall album. onSuccess gets VK's answer.
    engine::Routine UploadImage(std::string png, UploadResult onSuccess, UploadResult onFail);

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;

private:
    // Outside a web page there is nobody to carry the calls to VK.
    bool HasLibrary() const override { return WebTools::HasPage(); }
    void StartNetwork() override;
    void PopulatePrices(const engine::Json& prices) override;
    void LogScreenshot() const override;

    // Needs no state of the object, as the reply alone ties the request to its answer. The
    // parameters are written as one JSON object.
    static Reply<engine::Json> VKApiCall(const std::string& method, std::vector<engine::Json::Member> parameters = {});
    void GetUrlVars();
    engine::Routine Init();
    engine::Routine GetFriendsList();
    void OnSceneChanged();
    engine::Routine ReportActivity();
    // Expects an item of VK's answer to photos.saveWallPhoto, of which it uses the id as the
    // attachment.
    void PostPhoto(const std::string& text, const engine::Json& photo);

    // The page calls these by name.
    void OnGiveMoney(std::string itemName);
    void OnOrderCancelFail();
    void FriendInviteCallback() {}

    // Filled by GetUrlVars. Until then the ids, the key and the token above have no values, so no
    // request should go out earlier.
    engine::OrderedMap<std::string, std::string> m_urlVars;
    // The response to apps.get; ReportActivity must cope with a record that names no author group.
    engine::Json m_appInfo;
    VKData m_myData;
    std::vector<std::string> m_friendsAppUsers;   // followed by the player himself
    // The price by item id, as PopulatePrices built it from the number of votes.
    engine::OrderedMap<std::string, engine::Ref<SocialPrice>> m_prices;

    engine::Injected<ISceneManager> m_sceneManager;
    // Optional, so check it before each use.
    engine::Injected<ITapJoy> m_tapjoy{engine::Optional};

    static inline engine::Global<engine::Ref<VKManager>> m_instance;
};
}
