#include "game/ui/battle/touch/WndBattleShooting.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/IUnitWeapon.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleShooting)

void WndBattleShooting::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("button", m_button)("button2", m_button2)("Reloading", m_reloading);
    fields("textDefault", m_textDefault)("textReloading", m_textReloading);
}

void WndBattleShooting::Init()
{
    EnableUpdate(true);
    if (m_options->AlterMobileControl())
        SetSizeShooting();
    if (KELGUI::WindowExists(KELWindow::Settings) && NIMBOManager::IsTutorial())
        Here().MoveToIndex(KELGUI::GetWindowSiblingIndex(KELWindow::Settings) - 1);
}

void WndBattleShooting::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::SettingsChanged &&
        param.Get<GameSettingsParameter>() == GameSettingsParameter::AlterMobileControl)
        SetSizeShooting();
}

void WndBattleShooting::SetSizeShooting()
{
    struct Layout
    {
        Vec2 position;
        float secondScale, shot, back, progress;
    };
    constexpr Layout usual{.position = {-102, 149}, .secondScale = 0, .shot = 236, .back = 338, .progress = 300};
    constexpr Layout alternative{.position = {-200, 350}, .secondScale = 1, .shot = 95, .back = 160, .progress = 133};
    const Layout& layout = m_options->AlterMobileControl() ? alternative : usual;
    m_button->Rect().SetAnchoredPosition(layout.position);
    m_button2->Here().SetLocalScale({layout.secondScale, layout.secondScale, 1});
    for (const Ref<KELView>& button : {m_button, m_button2})
        for (auto [widget, size] : {std::pair("ButtonShot", layout.shot), std::pair("Background", layout.back),
                 std::pair("ProgressReloadBack", layout.progress), std::pair("ProgressReload", layout.progress)})
            button->SetWidget(widget, Vec2{size, size});
}

Ref<IUnitWeapon> WndBattleShooting::Weapon() const
{
    Ref<IUnitBehaviour> unit = m_battleController ? m_battleController->CurrentUnit() : nullptr;
    return unit ? unit->Weapon() : nullptr;
}

void WndBattleShooting::UpdateEventHandler(KELUpdateType type)
{
    Ref<IUnitWeapon> weapon = Weapon();
    if (!weapon)
        return;
    if (weapon->IsCageReady())
        m_reloadTime = Clamper(weapon->CageReloadingTime());
    else if (m_reloadTime && type == KELUpdateType::Sec1)
        *m_reloadTime -= 1;
    if (m_reloadTime)
        UpdateCage(*weapon);
}

void WndBattleShooting::UpdateCage(const IUnitWeapon& weapon)
{
    KELView& magazine = m_reloading->View();
    const bool isReady = weapon.IsCageReady();
    const float seconds = m_reloadTime->Current();
    magazine.SetWidget("Text",
        isReady           ? std::to_string(weapon.CurrentCage())
            : seconds < 1 ? "0"
                          : Format("{0:0.#}", seconds));
    magazine.SetWidget("Text", isReady ? m_textDefault : m_textReloading);
    magazine.SetWidget("Progress", m_reloadTime->Percent());
    magazine.GetWidget("Progress")->SetAlpha(isReady ? 0 : 1);
}

void WndBattleShooting::OnChildMouseDown(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Button)
        return;
    if (e.IndexAs<Button>() == Button::Fire)
        KELGUI::Event(KELEvent::Button, {ButtonKey::Fire1, ButtonMode::Down});
    else if (e.IndexAs<Button>() == Button::Reload && Weapon())
        Weapon()->ForcedRecharge();
}

void WndBattleShooting::OnChildMouseUp(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::Button && e.IndexAs<Button>() == Button::Fire)
        KELGUI::Event(KELEvent::Button, {ButtonKey::Fire1, ButtonMode::Up});
}
}
