/*
 * Shows a vehicle's class icon in a horizontal row, tinted by side. Init either sets picture, tint
 * and place, or, when alive is false, only turns the icon grey.
 */
#include "game/ui/framework/items/ItemTankClass.h"

#include "engine/base/objects/Creatable.h"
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
    fields("picture", m_picture)("colors", m_colors);
}

void ItemTankClass::Initialize(const ValueList& parameters)
{
    // Of the two ints, the first is the team and the second the index.
    Init(PickByValue<UnitClass>(parameters), PickByValue<int>(parameters, 0), PickByValue<int>(parameters, 1),
        PickByValue<bool>(parameters));
}

void ItemTankClass::Init(UnitClass unitClass, int team, int index, bool alive)
{
    constexpr Colour grey{0.5f, 0.5f, 0.5f, 1};
    // This must come first: a call that carries only false has no usable class, team or index, and
    // the icon must keep its picture and place.
    if (!alive)
        return m_picture->SetTint(grey);

    const bool isOwn = team == m_mainData->PlayerListInfo().MyTeam();
    m_picture->SetSprite(Resources::Load<Sprite>("UI/Battle/Textures/TankClass/" + NameOf(unitClass)));
    // If MyTeam() is 1, team 1 takes colour 0 and team 2 takes colour 1.
    m_picture->SetTint(m_colors[isOwn ? 0 : 1]);
    Move(index);
}

void ItemTankClass::Move(int index)
{
    constexpr float step = 54, y = -15;
    // Index 2 gives x = 108, and y stays at -15.
    m_rectTransform->SetAnchoredPosition({step * index, y});
}
}
