/*
 * Presents the portal to the game as a SocialNetwork whose state is a set of answers from the
 * page. StartNetwork runs Init, which waits for the launch parameters and the profile; the
 * accessors read those stored answers at each call. PopulatePrices fills the goods that the price
 * and payment methods look up by item id.
 */
#pragma once

#include "game/social/hub/SocialGoods.h"
#include "game/social/hub/SocialNetwork.h"
#include "game/social/web/WebTools.h"

namespace KV
{
class ILocalization;

/// The Mail.Ru games portal in a browser build. The page's signed parameters identify the player.
class Moimir final : public SocialNetwork
{
public:
    Moimir();

    // The portal's page decides these.
    void Login() override { NotSupported(); }
    void Logout() override { NotSupported(); }
    void JoinGroup(const std::string& id) override { NotSupported(); }

    // Uid and AuthSig also go into GetAuthParams, as "mailru" and "signature".
    std::string Uid() const override { return TextIn(m_appParams["vid"]); }
    std::string SessionKey() const { return TextIn(m_appParams["session_key"]); }
    std::string AuthSig() const { return TextIn(m_appParams["sig"]); }
    std::string AvatarUrl() const override { return TextIn(m_profileInfo["pic_small"]); }
    engine::OrderedMap<std::string, std::string> GetAuthParams() const override;
    std::vector<std::string> GetFriendsAppUsersIds() const override;
    void InviteFriend() override;

    engine::Ref<SocialPrice> GetPriceById(const std::string& itemID) const override
    {
        return m_goods.Get(itemID).price;
    }
    std::string GetPriceStringById(const std::string& itemID) const override;
    void ShowPayment(const std::string& itemID) override;

    void PostNewLevelToWall() override;
    void PostAchievement(AchievementId achievement, const std::string& text) override;
    void Post(const std::string& text, const std::string& png) override { RunRoutine(PostPicture(text, png)); }

    void Fields(engine::FieldList& fields) override;

private:
    // UploadImage fills one of the two: the address on success, the reason on failure.
    struct Upload
    {
        std::string imageUrl = "";   // at the portal
        std::string failure = "";
    };

    [[noreturn]] static void NotSupported();
    bool HasLibrary() const override { return WebTools::HasPage(); }
    void StartNetwork() override { RunRoutine(Init()); }
    void PopulatePrices(const engine::Json& prices) override;
    void LogScreenshot() const override;

    // Routines take their texts by value, because they continue after the caller has returned and
    // a reference could then point to a destroyed string.
    engine::Routine Init();
    engine::Routine PostPicture(std::string text, std::string png);
    engine::Routine UploadImage(std::string png, std::function<void(Upload)> finish);

    // The page calls these by name.
    void GetAppParametersCallback(std::string text);
    void GetProfileInfoCallback(std::string text);
    void PaymentCallback(std::string text);
    void PaymentDialogStatus(std::string text);
    void FriendInvitationCallback() {}

    engine::Json m_appParams;   // these two are null until they have been loaded
    engine::Json m_profileInfo;
    // Kept as the portal sent it; GetFriendsAppUsersIds picks out the ids at each call.
    engine::Json m_friends;
    // Keyed by the game's item id. The id inside the goods is the portal's service id.
    engine::OrderedMap<std::string, SocialGoods> m_goods;

    engine::Injected<ILocalization> m_localization;
};
}
