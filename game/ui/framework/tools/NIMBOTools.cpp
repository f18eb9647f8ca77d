#include "game/interfaces/ui/NIMBOTools.h"

#include "engine/resources/Resources.h"
#include "engine/widgets/Sprite.h"

using namespace engine;

namespace KV
{
Ref<Sprite> NIMBOTools::LoadSprite(const std::string& name, bool)
{
    return Resources::Load<Sprite>("UI/Textures/" + name);
}
}
