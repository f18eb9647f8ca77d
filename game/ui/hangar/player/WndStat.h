#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class ISocialSettings;
class IUIStatistics;

/// The career of a player: the own one as the window Stat, another's as StatPlayer, with friendship and invitation.
class WndStat final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void InitNonSteam() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    enum class Button;

    void ShowOwn();
    void ShowOther();
    void ShowFriendship();
    bool MayInvite() const;
    void ShowInvitation();

    engine::Injected<ISocialSettings> m_socialSettings;

    engine::Ref<VNController> m_buttonPost;   // only in the own window
    engine::Ref<VNController> m_buttonInvite;   // these three only in another player's
    engine::Ref<VNController> m_buttonFriend;
    engine::Ref<VNController> m_invite;
    engine::Ref<IUIStatistics> m_content;
};
}
