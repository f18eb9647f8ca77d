#pragma once

#include "game/social/hub/SocialGoods.h"
#include "game/social/ok/OdnoklassnikiWebplayerAPI.h"

namespace KV::SocialNetworks
{
/// Odnoklassniki in a browser build. The page's launch parameters identify the player; the game server judges them.
class Odnoklassniki final : public OdnoklassnikiWebplayerAPI
{
public:
    using UsersHandler = std::function<void(const std::vector<engine::Json>& users)>;

    Odnoklassniki();

    // The launch parameters
    std::string UserId() const { return m_appParams["logged_user_id"].Text(); }
    std::string SessionKey() const { return m_appParams["session_key"].Text(); }
    std::string AuthSig() const { return m_appParams["auth_sig"].Text(); }

    std::string Uid() const override { return UserId(); }
    std::string AvatarUrl() const override { return m_profileInfo["pic_1"].Text(); }
    engine::OrderedMap<std::string, std::string> GetAuthParams() const override;
    std::vector<std::string> GetFriendsAppUsersIds() const override { return m_friends; }
    /// The handler is called only on success.
    engine::Routine GetUserInfo(std::vector<std::string> uids, std::vector<std::string> fields, UsersHandler finish);
    void InviteFriend() override;
    void UpdateSocialActivity() override { RunRoutine(ReportActivity()); }

    engine::Ref<SocialPrice> GetPriceById(const std::string& itemID) const override
    {
        return m_items.Get(itemID).price;
    }
    std::string GetPriceStringById(const std::string& itemID) const override;
    void ShowPayment(const std::string& itemID) override;

    void PostNewLevelToWall() override;
    void PostAchievement(AchievementId achievement, const std::string& text) override;
    void Post(const std::string& text, const std::string& png) override { RunRoutine(PostPicture(text, png)); }

    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;

private:
    void StartNetwork() override { RunRoutine(Init()); }
    void PopulatePrices(const engine::Json& prices) override;

    engine::Routine Init();
    engine::Routine ReportActivity();
    engine::Routine PostPicture(std::string text, std::string png);
    /// The handler gets the photo's token, or an empty text on failure.
    engine::Routine UploadImage(std::string png, std::function<void(std::string token)> finish);

    // The page calls these by name.
    void GetAppParametersCallback(std::string parameters);
    void GetProfileInfoCallback(std::string profile);
    void JSMethodCallback(std::string text) override;
    void FriendInviteCallback() {}

    engine::Json m_appParams;   // these two are null until the page has answered with an object
    engine::Json m_profileInfo;
    std::vector<std::string> m_friends;
    engine::OrderedMap<std::string, SocialGoods> m_items;
};
}
