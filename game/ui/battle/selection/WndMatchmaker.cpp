/*
 * Counts the seconds of the search in the window's title. In a development build it also lists the
 * active battle maps as cards, and a click on one sends LoadMapRequest with the map's path and ID.
 */
#include "game/ui/battle/selection/WndMatchmaker.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/text/TextTools.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/ui/battle/selection/ItemMap.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndMatchmaker)

void WndMatchmaker::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("mapsParent", m_mapsParent);
}

void WndMatchmaker::Init()
{
    // Called once here, so that the title shows its zero before the first second is over.
    ShowTime();
    EnableUpdate(true);
    if (App::IsDevelopment())
        ShowMaps();
}

void WndMatchmaker::ShowMaps()
{
    for (const Ref<IMapEntity>& map : m_sceneManager->BattleMaps())
        if (map->IsActive() && map->MapType() == MapType::Battle)
            m_mapsParent->AddChild(KELItem::Map)->Setup({map});
}

void WndMatchmaker::ShowTime()
{
    View().SetWidget("Title", Format("{0} {1}", KELGUI::Localize("UI_SearchingForPlayers"), ToTime(m_time)));
}

void WndMatchmaker::UpdateEventHandler(KELUpdateType type)
{
    // Updates of another type must not be counted, or the shown time would run ahead of the clock.
    if (type != KELUpdateType::Sec1)
        return;
    ++m_time;
    ShowTime();
}

void WndMatchmaker::OnChildClick(const KELViewEventArgs& e)
{
    // Only the cards of ShowMaps carry an ItemMap here, so a click on another child does nothing.
    if (Ref<ItemMap> item = e.controller.Here().Get<ItemMap>())
        KELGUI::Event(KELEvent::LoadMapRequest, {item->Map()->Path(), item->Map()->ID()});
}
}
