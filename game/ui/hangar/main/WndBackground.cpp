#include "game/ui/hangar/main/WndBackground.h"

#include "engine/base/Creatable.h"
#include "game/interfaces/data/ConsumableSlotType.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBackground)

namespace
{
bool ShowsOnVehicle(ConsumableSlotType type)
{
    return type == ConsumableSlotType::BodyKits || type == ConsumableSlotType::Camouflages ||
        type == ConsumableSlotType::Upgrade;
}
}

void WndBackground::Init()
{
    if (KELGUI::WindowExists(KELWindow::PickParty))
        View().PlayAnimation(KELAnimationEvent::Custom3);
    if (KELGUI::WindowExists(KELWindow::Settings) && NIMBOManager::IsBattle())
    {
        Here().MoveToIndex(KELGUI::GetWindowSiblingIndex(KELWindow::Settings));
        if (Ref<KELWidget> gradient = View().GetWidget("Gradient1"))
            gradient->SetPos({0, 0, 0});
    }
    else
        Here().MoveToIndex(3);
    if (KELGUI::WindowExists(KELWindow::Shop) && ShowsOnVehicle(m_ui->CurrentSlotType()))
        View().SetAnimationValue(KELAnimationEvent::Open, 1, {0, 0, 0, 0});
}

void WndBackground::KELEventHandler(KELEvent event, KELParams& param)
{
    using enum KELAnimationEvent;
    if (event == KELEvent::ShopTab)
        View().PlayAnimation(ShowsOnVehicle(param.Get<ConsumableSlotType>()) ? Cease : Actuate);
    else if (event == KELEvent::Preview)
        View().PlayAnimation(param.Bool() ? Custom1 : Custom2);
    else if (event == KELEvent::TankTreePreview)
        View().PlayAnimation(param.Bool() ? Custom4 : Custom5);
}
}
