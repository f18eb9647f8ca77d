#include "game/clans/model/ClanConsumable.h"

#include "game/clans/model/ResearchedLevels.h"
#include "game/interfaces/data/consumables/IConsumableEntity.h"

using namespace engine;

namespace KV
{
int ClanConsumable::ID() const { return m_consumable->ID(); }
std::string ClanConsumable::Name() const { return m_consumable->Name(); }
std::string ClanConsumable::Description() const { return m_consumable->Description(); }
Ref<Sprite> ClanConsumable::Sprite() const { return m_consumable->Sprite(); }
bool ClanConsumable::ComingSoon() const { return m_consumable->Consumable()->IsComingSoon(); }
ConsumableSlotType ClanConsumable::SlotType() const { return m_consumable->SlotType(); }
std::vector<Ref<IUIClanBonusLevel>> ClanConsumable::Levels() const { return LevelsOf(*m_consumable->Consumable()); }
Ref<IUIClanBonusLevel> ClanConsumable::CurrentLevel() const { return LevelOf(*m_consumable->Consumable(), m_level); }
Ref<IUIClanBonusLevel> ClanConsumable::NextLevel() const { return LevelOf(*m_consumable->Consumable(), m_level + 1); }
}
