#include "game/ui/framework/items/ItemTankClass.h"

#include "engine/base/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/UnitClass.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"

using namespace engine;

namespace KV::UI
{
ENGINE_CLASS(ItemTankClass)

void ItemTankClass::Fields(FieldList& fields)
{
    ListedItem::Fields(fields);
    fields("picture", m_picture)("ownColor", m_colors[0])("otherColor", m_colors[1]);
}

void ItemTankClass::Initialize(const ValueList& parameters)
{
    if (!PickByValue<bool>(parameters))
        return m_picture->SetTint({0.5f, 0.5f, 0.5f, 1});
    const UnitClass unitClass = PickByValue<UnitClass>(parameters);
    const bool isOwn = PickByValue<int>(parameters, 0) == m_mainData->PlayerListInfo().MyTeam();
    m_picture->SetSprite(Resources::Load<Sprite>("UI/Battle/Textures/TankClass/" + NameOf(unitClass)));
    m_picture->SetTint(m_colors[isOwn ? 0 : 1]);
    Move(PickByValue<int>(parameters, 1));
}

void ItemTankClass::Move(int index) { m_rectTransform->SetAnchoredPosition({54.f * index, -15}); }
}
