#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IBattleTutorial;
class IUIConsumable;

/// A slot for shells or equipment in battle. Shells show their count, their key, and a frame while they are loaded.
class ItemEquipmentBattle final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void OnViewSelect(const KELViewEventArgs& e) override { m_selectedOldState = true; }
    void OnViewMouseDown(const KELViewEventArgs& e) override {}   // its sound belongs to the change of shells
    void OnViewClick(const KELViewEventArgs& e) override {}

private:
    void ShowShells(const IUIConsumable& shells);
    void Clear();

    engine::Colour m_colorSelected;
    engine::Colour m_colorDeSelected;

    engine::Injected<IBattleTutorial> m_lesson{engine::Optional};   // its shells never run out
    bool m_selectedOldState = false;   // loaded at the last setup
    bool m_onSound = false;   // the first setup is silent
};
}
