#pragma once

#include "game/core/values/Clamper.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IBattleController;
class IUnitWeapon;

/// The fire buttons of a touch screen, and the magazine: its shots, the seconds of its reload, and a press that
/// reloads.
class WndBattleShooting final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void OnChildMouseDown(const KELViewEventArgs& e) override;
    void OnChildMouseUp(const KELViewEventArgs& e) override;

private:
    enum class Button
    {
        Fire = 4,
        Reload = 25,
    };

    engine::Ref<IUnitWeapon> Weapon() const;   // of the current vehicle, or none
    void SetSizeShooting();
    void UpdateCage(const IUnitWeapon& weapon);

    engine::Ref<KELView> m_button;
    engine::Ref<KELView> m_button2;   // of the alternative layout
    engine::Ref<VNController> m_reloading;
    engine::Colour m_textDefault = engine::Colour::White;
    engine::Colour m_textReloading = engine::Colour::Yellow;

    std::optional<Clamper> m_reloadTime;   // seconds; none until the magazine has been ready once
    engine::Injected<IBattleController> m_battleController;
};
}
