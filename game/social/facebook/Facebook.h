/*
 * Declares the Facebook side of the social network layer, built around an injected library that
 * may be absent. The public overrides answer from that library, the price table or
 * FacebookManager, while the private routines carry a login from start-up to the player's name and
 * the game's page. PaymentResult judges the dialog's answer while it is being built, and
 * PaymentCallback passes its data to the game server.
 */
#pragma once

#include "game/social/facebook/IFacebookSdk.h"
#include "game/social/hub/SocialNetwork.h"

namespace KV
{
class ILocalization;
class ISceneManager;
}

namespace KV::SocialNetworks
{
/// Facebook in mobile and browser builds. Its only group is the game's page. Friends and sharing are FacebookManager's.
class Facebook final : public SocialNetwork
{
public:
    /// What the network's payment dialog returned.
    struct PaymentResult
    {
        PaymentResult(const IFacebookSdk::Result& result, std::string itemId);
        bool IsOk() const { return code == 0; }

        // Stays -1 unless the constructor finds a complete answer, so a failure needs no code of
        // its own.
        int code = -1;
        std::string requestId;
        // The unparsed answer, which PaymentCallback forwards.
        std::string data;
        std::string itemId;
    };

    Facebook() : SocialNetwork({SocialPlatform::Facebook, "Facebook", "linkPanelfb"}) {}

    // False without the library, so callers needn't test for it first.
    bool IsInitialized() const override { return m_sdk && m_sdk->IsInitialized(); }
    bool IsLoggedIn() const override { return m_sdk && m_sdk->IsLoggedIn(); }
    void Login() override;
    void Logout() override;
    std::string Uid() const override;
    std::string AvatarUrl() const override;
    engine::OrderedMap<std::string, std::string> GetAuthParams() const override;
    std::vector<std::string> GetFriendsAppUsersIds() const override;
    void Post(const std::string& text, const std::string& png) override;
    void UpdateSocialActivity() override;
    void JoinGroup(const std::string& id) override;

    // Finds nothing of use until PopulatePrices has filled the table.
    engine::Ref<SocialPrice> GetPriceById(const std::string& itemID) const override { return m_prices.Get(itemID); }
    std::string GetPriceStringById(const std::string& itemID) const override;
    /// Has the game server check the payment.
    void PaymentCallback(const PaymentResult& result);
    void SendAnalitic(const engine::ValueList& parameters) override;

    void StepDestroy() override;

private:
    bool HasLibrary() const override { return bool(m_sdk); }
    void StartNetwork() override;
    void PopulatePrices(const engine::Json& prices) override;
    void LogLoginButton(TypeExternalPlatform account, bool logsIn) const override;
    void LogScreenshot() const override;

    void OnInitComplete();
    engine::Routine FinishLogin();
    engine::Routine CheckAppPage();
    void CheckAppPageAgain(EventId, const EventInfo&);

    engine::OrderedMap<std::string, engine::Ref<SocialPrice>> m_prices;

    // Optional, so it can be null; code that runs without HasLibrary being true must test it.
    engine::Injected<IFacebookSdk> m_sdk{engine::Optional};
    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<ILocalization> m_localization;
};
}
