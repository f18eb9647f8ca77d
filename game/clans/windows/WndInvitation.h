#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIClan;

/// The card of a clan that invites the player, with three answers.
class WndInvitation final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    engine::Ref<VNController> m_main;
    engine::Ref<VNController> m_postponeButton;

    engine::Ref<IUIClan> m_content;
    bool m_postponeAvailable = true;
    std::string m_id;   // of the notification
};
}
