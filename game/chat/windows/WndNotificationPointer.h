#pragma once

#include "game/chat/windows/TransientWindow.h"
#include "game/interfaces/chat/IUINotificationPointer.h"

namespace KV
{
/// A bubble that points at a control of the hangar for a moment.
class WndNotificationPointer final : public TransientWindow
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;

private:
    void ShowText();
    void PlaceAtTarget();
    void KeepOnScreen();

    engine::Ref<engine::LayoutRect> m_widget;   // the bubble
    engine::Ref<IUINotificationPointer> m_content;
};
}
