#pragma once

#include "game/core/bus/Singletons.h"
#include "game/social/hub/Callback.h"

namespace KV
{
/// Gives the web page around the game numbers to call back, and passes its answers on.
class CallbackPool final : public NodeSingleton<CallbackPool>
{
public:
    engine::Ref<Callback> GetCallback(CallbackType type);

    // The page calls these by name, with the text of a JSON object.
    void CallbackHandler(std::string answer);   // "id", "object"
    void SetMailruEventId(std::string parameters);   // "callbackId", "mailruEventId"

    void Fields(engine::FieldList& fields) override;

private:
    engine::Ref<Callback> Find(const engine::Json& number) const;

    size_t m_callbackLimit = 10;   // more than these look forgotten
    std::map<int64_t, engine::Ref<Callback>> m_callbacks;
    std::vector<engine::Ref<Callback>> m_free;
};
}
