/*
 * Shows a map's picture in a list and reports clicks on it. Initialize stores the map's number,
 * and Click sends it through IUI, so a click before Initialize would send -1.
 */
#include "game/ui/framework/items/ItemLoadMap.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutRect.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/maps/MapId.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELDebug.h"

using namespace engine;

namespace KV::UI
{
ENGINE_CLASS(ItemLoadMap)

void ItemLoadMap::Fields(FieldList& fields)
{
    ListedItem::Fields(fields);
    fields("icon", m_icon).Operation("Click", this, &ItemLoadMap::Click);
}

void ItemLoadMap::Initialize(const ValueList& parameters)
{
    const MapId map = PickByValue<MapId>(parameters);
    // The path ends in the enum value's name, so the sprite must be named alike. If none loads,
    // the icon keeps its present sprite.
    if (Ref<Sprite> picture = Resources::Load<Sprite>("UI/Sprites/Maps/" + NameOf(map)))
        m_icon->SetSprite(picture);
    Move(PickByValue<int>(parameters));
    m_mapId = int(map);
    KELDebug::Log(KELDebug::Source::Temp, "mapId {0}", m_mapId);
}

// The minus sign makes the list grow downwards: with a height of 50, index 2 gives y = -100.
void ItemLoadMap::Move(int index) { m_rectTransform->SetAnchoredPosition({0, -Height() * index}); }

void ItemLoadMap::Click()
{
    Log::Info(Here().Name + " click on " + std::to_string(m_mapId));
    m_ui->Event(Message::ButtonUI, {ButtonType::Map, m_mapId});
}
}
