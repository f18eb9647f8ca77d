#pragma once

#include "game/chat/windows/TransientWindow.h"
#include "game/interfaces/chat/IUINotificationMini.h"

namespace KV
{
/// Two lines of text and a picture, shown for a moment.
class WndNotificationMini final : public TransientWindow
{
public:
    void OnSetup(KELParams& param) override;
    void Init() override;

private:
    engine::Ref<IUINotificationMini> m_content;
};
}
