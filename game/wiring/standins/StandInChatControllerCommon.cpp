/*
 * Presents a chat without tabs, smile kits or new clan messages.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/chat/IChatControllerCommon.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInChatControllerCommon final : public StandIn<IChatControllerCommon>
{
public:
    const std::vector<ChatTab>& Tabs() const override { return None<std::vector<ChatTab>>(); }
    std::vector<engine::Ref<IUISmileKit>> SmileKits() const override { return {}; }
    // The map is empty, so looking up a tab finds no chat; callers must handle the missing entry
    // before they use a Ref from it.
    const engine::OrderedMap<ChatTab, engine::Ref<IUIChat>>& Chat() override
    {
        return None<engine::OrderedMap<ChatTab, engine::Ref<IUIChat>>>();
    }
    int CountNewClanMessages() const override { return {}; }
};

ENGINE_CLASS(StandInChatControllerCommon)
}
