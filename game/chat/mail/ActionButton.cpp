/*
 * Builds the button that fits a JSON entry and opens the address of a link button.
 */
#include "game/chat/mail/ActionButton.h"

#include "game/core/json/Extract.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/ui/KELDebug.h"

using namespace engine;

namespace KV
{
Ref<ActionButton> ActionButton::Create(const Json& button)
{
    // A missing kind becomes None, which ends up as a close button.
    const ActionButtonType type = ExtractOrDefault(button, "button", ActionButtonType::None);
    KELDebug::Log(KELDebug::Source::Temp, "BUTTON {0} {1}", button.Find("button") != nullptr, type);

    Ref<ActionButton> made;
    if (type == ActionButtonType::Acquire || type == ActionButtonType::OK)
        made = New<AcquireButton>();
    else if (type == ActionButtonType::Proceed)
        made = New<URLButton>();
    else
        made = New<CloseButton>();
    // Acquire and OK share a class, so the type is set here to keep them apart in the title, such
    // as "UI_OK", and in the report.
    made->SetType(type);
    made->m_title = "UI_" + NameOf(type);
    made->Init(button["action"]);
    return made;
}

void URLButton::Init(const Json& action) { m_url = ExtractOrDefault(action, "value", ""); }

void URLButton::Apply() { Http::Manager::OpenDirectURL(m_url); }
}
