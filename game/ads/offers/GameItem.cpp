/*
 * Holds the data of one offered game, filled from named fields, and derives its picture and store
 * link from them.
 */
#include "game/ads/offers/GameItem.h"

#include "engine/resources/Fields.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/ui/NIMBOTools.h"

using namespace engine;

namespace KV
{
Ref<Sprite> GameItem::Sprite() const { return sprite.empty() ? nullptr : NIMBOTools::LoadSprite(sprite); }

const std::string& GameItem::LinkOn(const std::string& platform) const
{
    // Any name but "ios" and "wsa" gets urlPM.
    return platform == "ios" ? urlAS : platform == "wsa" ? urlMS : urlPM;
}

void GameItem::Fields(FieldList& fields)
{
    fields("name", name)("sprite", sprite)("urlPM", urlPM)("urlAS", urlAS)("urlMS", urlMS)("urlSteam", urlSteam);
}
}
