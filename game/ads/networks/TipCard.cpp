#include "game/ads/networks/TipCard.h"

#include "engine/base/Clock.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TipCard)

void TipCard::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("duration", m_duration);
}

void TipCard::Init()
{
    const std::string tip = "UI_TipCard_Tip_";
    int tips = 0;
    while (KELGUI::CanLocalize(tip + std::to_string(tips)))
        ++tips;
    View().SetWidget("Tip", tip + std::to_string(KELTools::GetRandom(tips)));
    View().Open();
    EnableEvents(true);
}

/// The screen is locked during a video, which switches all hot keys off. So the card listens for Esc itself. A gamepad
/// skips it only so: with "Skip" framed, a press too many would end the video, and the next one begin it again.
void TipCard::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::Input && param.Get<ButtonKey>() == ButtonKey::Esc)
        End(false);
}

void TipCard::StepFrame()
{
    if (Here().SiblingIndex() != Here().Parent()->ChildCount() - 1)
        Here().MoveToIndex(-1);   // above the screen lock and windows that open meanwhile
    m_shown += Time().RealFrameTime();
    View().SetWidget("Bar", m_shown / m_duration);
    if (m_shown >= m_duration)
        End(true);
}

void TipCard::OnChildClick(const KELViewEventArgs&) { End(false); }

void TipCard::End(bool isComplete)
{
    SwitchOn(false);
    EnableEvents(false);
    Ended(isComplete);
    View().Kill();
}
}
