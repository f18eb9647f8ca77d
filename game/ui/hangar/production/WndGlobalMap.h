#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IBank;
class IControllerForItemProduction;
class Productions;

/// The map: a card for each production of the catalogue.
class WndGlobalMap final : public VNController
{
public:
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void Fields(engine::FieldList& fields) override;

private:
    std::vector<engine::Ref<Productions>> Listed() const;
    void FitCards();   // to the list's width
    void RefreshCards();

    engine::Ref<engine::SceneObject> m_grid;
    engine::Ref<VNController> m_content;

    engine::Injected<IControllerForItemProduction> m_controllerForItemProduction;
    engine::Injected<IBank> m_bank;
};
}
