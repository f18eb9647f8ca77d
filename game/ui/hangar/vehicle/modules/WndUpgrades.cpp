/*
 * Builds a row for each module of the current unit and keeps the parameter panel in step with the
 * chosen one. A click on a row, or Init for the first one, goes through Choose, which stores the
 * index, announces it and refills the panel. Row indices and positions in UnitModules() have to
 * agree, since the index from a click is used to look the module up.
 */
#include "game/ui/hangar/vehicle/modules/WndUpgrades.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/data/modules/IUIModule.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/hangar/vehicle/parameters/PanelParameters.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndUpgrades)

void WndUpgrades::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("content", m_content)("grid", m_grid)("panelParameters", m_panelParameters);
}

void WndUpgrades::Init()
{
    int count = 0;
    for (const Ref<IUIModule>& module : m_ui->UnitModules())
    {
        Ref<KELController> row = m_content->AddChild(KELItem::Upgrade, m_grid);
        // The first row starts out selected, to match the Choose(0) below.
        row->View().SetSelectedOnStart(count == 0);
        row->View().SetIndex(count++);
        row->Setup({module});
    }
    m_panelParameters->View().Open();
    // A unit without modules has nothing to look up, so no choice is announced.
    if (count > 0)
        Choose(0);
}

void WndUpgrades::KELEventHandler(KELEvent event, KELParams&)
{
    if (event == KELEvent::ModuleBought)
        ShowParameters();
}

void WndUpgrades::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::Upgrade)
        Choose(e.Index());
}

void WndUpgrades::Choose(int index)
{
    m_currentIndex = index;
    // The index goes first, as WndModule reads it from the event with Int().
    KELGUI::Event(KELEvent::ModuleTypeSelected, {index, m_ui->UnitModules().at(size_t(index))->Type()});
    ShowParameters();
}

void WndUpgrades::ShowParameters()
{
    m_panelParameters->Setup({m_ui->UnitModules().at(size_t(m_currentIndex))->UIParameters()});
}
}
