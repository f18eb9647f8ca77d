#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Global.h"
#include "engine/base/objects/Object.h"
#include "engine/base/text/Json.h"

namespace KV
{
/// Whether a callback serves one answer or any number of them.
ENGINE_ENUM(CallbackType, UNKNOWN = 0, DISPOSABLE = 1, PERMANENT = 2)

/// A handler that the hosting web page calls by its id.
class Callback final : public engine::Object
{
public:
    static constexpr int UNSET_HTML_EVENT_ID = -100;

    int64_t Id() const { return m_id; }
    void Reset()
    {
        action = nullptr;
        mailruEventId = UNSET_HTML_EVENT_ID;
        type = CallbackType::UNKNOWN;
    }

    std::function<void(const engine::Json& result, Callback& callback)> action;   // the result may be none
    int64_t mailruEventId = UNSET_HTML_EVENT_ID;
    CallbackType type = CallbackType::UNKNOWN;

private:
    static inline engine::Global<int64_t> idCounter;
    const int64_t m_id = (*idCounter)++;
};
}
