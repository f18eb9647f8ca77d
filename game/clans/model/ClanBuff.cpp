#include "game/interfaces/clans/ClanBuff.h"

#include "game/clans/model/ResearchedLevels.h"
#include "game/core/json/Extract.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/ui/NIMBOTools.h"

using namespace engine;

namespace KV
{
ClanBuff::ClanBuff(const Json& entry, IDataContainer& dataContainer)
    : m_buff(dataContainer.GetBuff(ExtractOrDefault(entry, "buffId", -1))),
      m_level(ExtractOrDefault(entry, "level", 0))
{
}

int ClanBuff::ID() const { return m_buff->Id(); }
std::string ClanBuff::Name() const { return m_buff->Name(); }
std::string ClanBuff::Description() const { return m_buff->Description(); }
Ref<Sprite> ClanBuff::Sprite() const { return NIMBOTools::LoadSprite(m_buff->IconHangar()); }
std::vector<Ref<IUIClanBonusLevel>> ClanBuff::Levels() const { return LevelsOf(*m_buff); }
Ref<IUIClanBonusLevel> ClanBuff::CurrentLevel() const { return LevelOf(*m_buff, m_level); }
Ref<IUIClanBonusLevel> ClanBuff::NextLevel() const { return LevelOf(*m_buff, m_level + 1); }
}
