/*
 * Answers every question from the wrapped consumable. Names and picture come straight from it,
 * while the levels are looked up through the Consumable() behind it.
 */
#include "game/clans/windows/tabs/CustomClanItem.h"

#include "game/clans/model/ResearchedLevels.h"
#include "game/interfaces/clans/IUIClanBonusLevel.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/economy/Consumable.h"

using namespace engine;

namespace KV
{
int CustomClanItem::ID() const { return m_consumable->ID(); }
std::string CustomClanItem::Name() const { return m_consumable->Name(); }
std::string CustomClanItem::Description() const { return m_consumable->Description(); }
// Without a first level CurrentLevel() is null, and the level is then 0.
int CustomClanItem::Level() const { return CurrentLevel() ? CurrentLevel()->Level() : 0; }
Ref<Sprite> CustomClanItem::Sprite() const { return m_consumable->Sprite(); }
bool CustomClanItem::ComingSoon() const { return m_consumable->Consumable()->IsComingSoon(); }
ConsumableSlotType CustomClanItem::SlotType() const { return m_consumable->SlotType(); }
std::vector<Ref<IUIClanBonusLevel>> CustomClanItem::Levels() const { return LevelsOf(*m_consumable->Consumable()); }
// Index 0 asks for the first level, although nothing is researched yet. NextLevel() returns the
// same one, so both change together.
Ref<IUIClanBonusLevel> CustomClanItem::CurrentLevel() const { return LevelOf(*m_consumable->Consumable(), 0); }
}
