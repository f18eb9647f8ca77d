#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class ISocialSettings;
class ItemSocial;
enum class SocialPlatform : int;

/// The base of the windows that link the account to a network or an e-mail address. A line's button has the number of
/// its SocialPlatform as index.
class LinkingWindow : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnWindowOpened(KELWindow window) override;
    void OnWindowClosed(KELWindow window) override;

protected:
    enum class Button
    {
        JoinFacebook = 10,
        JoinVkontakte = 11,
        TakeReward = 99,
        Back = 100,
    };

    /// Draws the lines anew.
    virtual void UpdateUI() = 0;
    void ShowPlatform(ItemSocial& line, SocialPlatform platform) const;

    engine::Ref<VNController> m_connectCont;   // the reward; the browser build's window has none
    engine::Ref<VNController> m_btnReceive;

    engine::Injected<ISocialSettings> m_socialSettings;

private:
    bool IsLinked(SocialPlatform platform) const;
};
}
