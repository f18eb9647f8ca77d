/*
 * Switches between two icon objects by a flag, so that one is active and the other is not.
 */
#include "game/ui/hangar/main/MoneyIcon.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(MoneyIcon)

void MoneyIcon::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("goGoldIcon", m_goGoldIcon)("goSilverIcon", m_goSilverIcon)("isGold", m_isGold);
}

void MoneyIcon::SetIsGold(bool isGold)
{
    // exchange returns the former flag, so an unchanged one leaves the scene alone.
    if (std::exchange(m_isGold, isGold) != isGold)
        SetState();
}

void MoneyIcon::SetState()
{
    if (m_goGoldIcon)
        m_goGoldIcon->SetActive(m_isGold);
    if (m_goSilverIcon)
        m_goSilverIcon->SetActive(!m_isGold);
}
}
