#pragma once

#include "engine/base/Global.h"
#include "engine/scene/Component.h"

namespace engine
{
class FieldList;
class Image;
class Sprite;
class Text;
}

namespace KV
{
/// A banner that shows one notice after another, each for a fixed time.
class BattleNotification final : public engine::Component
{
public:
    /// Without a banner in the scene the notice is lost.
    static void ShowNotification(const std::string& text, const engine::Ref<engine::Sprite>& icon);

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepFrame() override;

private:
    struct NotificationInfo
    {
        std::string text;
        engine::Ref<engine::Sprite> sprite;
    };

    void ShowNext();

    engine::Ref<engine::Text> m_text;
    engine::Ref<engine::Image> m_icon;
    float m_timer = 3;   // seconds that a notice stays
    float m_fadeTime = 1;   // the last of these

    std::deque<NotificationInfo> m_notificationsQueue;
    double m_lastShowTime = 0;

    static inline engine::Global<engine::Ref<BattleNotification>> m_instance;
};
}
