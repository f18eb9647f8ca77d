#include "game/ui/battle/touch/WndBattleJoystickTurret.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/controls/TouchJoystick.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/settings/IOptions.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleJoystickTurret)

void WndBattleJoystickTurret::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("back", m_back)("hor", m_hor)("ver", m_ver)("joystick", m_joystick)("region", m_region);
}

void WndBattleJoystickTurret::Init()
{
    constexpr Vec2 regionMargin{0, 100};
    LayoutRect::Of(*m_region).SetSizeDelta(Rect().Size() + regionMargin);
}

/// It lies beneath the other controls. The options may have changed while it was switched off.
void WndBattleJoystickTurret::StepActivate()
{
    VNController::StepActivate();
    Here().MoveToIndex(0);
    SetJoystickBackground();
    m_options->AddSubscriber(*this);
}

void WndBattleJoystickTurret::StepDeactivate()
{
    VNController::StepDeactivate();
    if (m_options)
        m_options->RemoveSubscriber(*this);
}

void WndBattleJoystickTurret::Reaction(Message message, Params&)
{
    if (message == Message::SettingsChanged)
        SetJoystickBackground();
}

void WndBattleJoystickTurret::SetJoystickBackground()
{
    const bool isVertical = m_options->CameraVerticalControl();
    const Image& look = isVertical ? *m_ver : *m_hor;
    m_back->SetSprite(look.Sprite());
    m_back->Rect().SetSizeDelta(look.Rect().SizeDelta());
    m_joystick->SetAxes(isVertical ? JoystickAxes::Both : JoystickAxes::Horizontal);
    m_joystick->SetVisible(!m_options->AlterMobileControl());
    m_region->SetActive(m_joystick->IsVisible());
}
}
