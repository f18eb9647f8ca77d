#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class XTextBox;

/// Asks a new player to accept the agreement.
class WndLicense final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildSelect(const KELViewEventArgs& e, bool selected) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    void OpenPage(const std::string& link) const;

    engine::Ref<XTextBox> m_tBox;
    engine::Ref<VNController> m_buttonOK;   // can be pressed while the box is ticked
};
}
