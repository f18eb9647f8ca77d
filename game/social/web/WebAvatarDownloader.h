#pragma once

#include "engine/scene/Component.h"
#include "game/social/web/WebTools.h"

namespace KV
{
/// Loads the pictures of players through the hosting page, which may reach hosts that the game itself may not.
class WebAvatarDownloader final : public engine::Component
{
public:
    static engine::Ref<WebAvatarDownloader> Instance() { return *m_instance; }

    void InitHtmlJS() { WebTools::Call("InitAvatarDownloader"); }
    void Download(const std::string& url, WebTools::PageAnswer action);

    void StepCreate() override;

private:
    static inline engine::Global<engine::Ref<WebAvatarDownloader>> m_instance;
};
}
