/*
 * Notices go through the static ShowNotification into the queue of the banner that StepCreate
 * registered last. ShowNext takes the front notice and calls itself again after m_timer seconds,
 * until the queue is empty and the banner is switched off. StepFrame fades the notice on show.
 */
#include "game/ui/battle/hud/BattleNotification.h"

#include "engine/base/Clock.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/OpacityGroup.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/Text.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BattleNotification)

void BattleNotification::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("text", m_text)("icon", m_icon)("timer", m_timer)("fadeTime", m_fadeTime);
}

void BattleNotification::StepCreate()
{
    m_instance = *this;
    Here().SetActive(false);
}

void BattleNotification::ShowNotification(const std::string& text, const Ref<Sprite>& icon)
{
    Ref<BattleNotification> banner = *m_instance;
    if (!banner)
        return;
    banner->m_notificationsQueue.push_back({text, icon});
    // While a notice is on show, its pending call takes the next one; a second start here would
    // cut it short.
    if (!banner->Here().IsActive())
        banner->ShowNext();
}

void BattleNotification::ShowNext()
{
    Here().SetActive(!m_notificationsQueue.empty());
    if (m_notificationsQueue.empty())
        return;
    m_text->SetContent(m_notificationsQueue.front().text);
    m_icon->SetSprite(m_notificationsQueue.front().sprite);
    m_notificationsQueue.pop_front();
    // An earlier notice leaves the banner partly transparent.
    Here().Get<OpacityGroup>()->SetAlpha(1);
    m_lastShowTime = Time().Time();
    CallAfter(m_timer, [this] { ShowNext(); });
}

/// The alpha falls by 1 / opaqueTime per second, so with the default times the banner is hidden at alpha 0.5.
void BattleNotification::StepFrame()
{
    const float opaqueTime = m_timer - m_fadeTime;
    const float shownFor = float(Time().Time() - m_lastShowTime);
    Here().Get<OpacityGroup>()->SetAlpha(1 - Share(opaqueTime, 2 * opaqueTime, shownFor));
}
}
