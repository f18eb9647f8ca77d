#include "game/ui/battle/touch/WndBattleJoystick.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELParams.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleJoystick)

void WndBattleJoystick::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("bases", m_bases)("stick", m_stick)("aiming", m_aiming);
}

void WndBattleJoystick::Init()
{
    m_currentUnit = m_ui->CurrentUnit();
    if (m_options->AlterMobileControl())
        ArrangeSticks();
}

void WndBattleJoystick::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::UnitBattleGot)
        m_currentUnit = m_ui->CurrentUnit();
    else if (event == KELEvent::SettingsChanged &&
        param.Get<GameSettingsParameter>() == GameSettingsParameter::AlterMobileControl)
        ArrangeSticks();
}

void WndBattleJoystick::ArrangeSticks()
{
    struct Layout
    {
        Vec2 base, stick, position;
    };
    constexpr Layout usual{.base = {420, 420}, .stick = {164, 163}, .position = {0, 20}};
    constexpr Layout alternative{.base = {320, 320}, .stick = {124, 123}, .position = {-92, 20}};
    const Layout& layout = m_options->AlterMobileControl() ? alternative : usual;
    LayoutRect::Of(*m_bases).SetSizeDelta(layout.base);
    LayoutRect::Of(*m_stick).SetSizeDelta(layout.stick);
    Rect().SetAnchoredPosition(layout.position);
    m_aiming->SetActive(m_options->AlterMobileControl());
}
}
