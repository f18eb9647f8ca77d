#include "game/ads/offers/GameItem.h"

#include "engine/resources/Fields.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/ui/NIMBOTools.h"

using namespace engine;

namespace KV
{
Ref<Sprite> GameItem::Sprite() const { return sprite.empty() ? nullptr : NIMBOTools::LoadSprite(sprite); }

void GameItem::Fields(FieldList& fields)
{
    fields("name", name)("sprite", sprite)("urlPM", urlPM)("urlAS", urlAS)("urlMS", urlMS)("urlSteam", urlSteam);
}
}
