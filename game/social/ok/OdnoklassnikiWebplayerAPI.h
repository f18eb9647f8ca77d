#pragma once

#include "game/social/hub/SocialNetwork.h"
#include "game/social/ok/OKAPI.h"

namespace KV::SocialNetworks
{
/// The base of the Odnoklassniki browser service: calls of the network's API through the page, and the operations that
/// the page calls with its answers. The page's other functions are in OKAPI.
class OdnoklassnikiWebplayerAPI : public SocialNetwork
{
public:
    using Parameters = std::vector<engine::Json::Member>;

    /// The page answers by calling the named operation of this object.
    void CallApiMethod(Parameters parameters, const std::string& callback);

    // Functions of the page
    static constexpr auto JSgetPageInfo = OKAPI::GetPageInfo;
    static constexpr auto JSscrollToTop = OKAPI::ScrollToTop;
    static constexpr auto JSsetWindowSize = OKAPI::SetWindowSize;
    static constexpr auto JSshowInvite = OKAPI::ShowInvite;
    static constexpr auto JSshowNotification = OKAPI::ShowNotification;
    static constexpr auto JSshowPayment = OKAPI::ShowPayment;
    static constexpr auto GetUrlVars = OKAPI::GetUrlVars;
    static constexpr auto Publish = OKAPI::Publish;
    static void JSshowPermissions(const std::vector<std::string>& permissions);

    void Fields(engine::FieldList& fields) override;

protected:
    using SocialNetwork::SocialNetwork;

    bool HasLibrary() const override { return WebTools::HasPage(); }
    /// The page answers through the callback pool, with "status" and "data".
    static Reply<engine::Json> CallByCallbackAndParams(Parameters parameters);

    virtual void APIMethodCallback(std::string text) { OKAPI::Log("OKAPIExample APICALLBACK: " + text); }
    /// The result of a dialog: "method" and "result".
    virtual void JSMethodCallback(std::string text) { OKAPI::Log("JSMethodCallback: " + text); }
    virtual void GetUrlVarsCallback(std::string text) { OKAPI::Log("GetUrlVarsCallback: " + text); }
    virtual void PublishCallback(std::string text) { OKAPI::Log("PublishCallback: " + text); }
};
}
