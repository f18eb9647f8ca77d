/*
 * Lists the component's six scene references under their field names, after the fields of the base
 * class, so that they can be filled from outside the code.
 */
#include "game/ui/hangar/main/MainMenuButtons.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(MainMenuButtons)

void MainMenuButtons::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("vehicleShopBtn", m_vehicleShopBtn)("moduleShopBtn", m_moduleShopBtn)("patternShopBtn", m_patternShopBtn);
    fields("decalShopBtn", m_decalShopBtn)("goToBattleBtn", m_goToBattleBtn)("backBtn", m_backBtn);
}
}
