#pragma once

#include "game/core/bus/Singletons.h"
#include "game/social/hub/Callback.h"

namespace KV
{
/// Hands out numbered callbacks for calls of the hosting web page, and dispatches the page's answers to them.
class CallbackPool final : public NodeSingleton<CallbackPool>
{
public:
    /// Prepares the first callbacks. Later calls do nothing.
    void Initialize();
    engine::Ref<Callback> GetCallback(CallbackType type);
    /// Has no effect: the page may still answer a permanent callback.
    void ReleasePermanentCallback(const Callback& callback) {}
    void InitHtmlJS() {}

    int CurrentPoolSize() const { return int(m_callbacks.size()); }
    /// Returns the disposable callbacks that were handed out and still wait for their answer.
    const std::vector<engine::Ref<Callback>>& DisposableCallbacks() const { return m_disposableCallbacks; }
    const std::vector<engine::Ref<Callback>>& PermanentCallbacks() const { return m_permanentCallbacks; }

    // The page calls these by name, with the text of a JSON object.
    void CallbackHandler(std::string answer);   // "id", "object"
    void SetMailruEventId(std::string parameters);   // "callbackId", "mailruEventId"

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

private:
    engine::Ref<Callback> CreateNewCallback();
    engine::Ref<Callback> Find(const engine::Json& number) const;

    bool m_initializeAtStart = true;
    int m_initPoolSize = 5;
    bool m_warningOnCallbackExceedLimit = true;
    int m_callbackLimit = 10;

    bool m_isInitialized = false;
    std::map<int64_t, engine::Ref<Callback>> m_callbacks;   // all that were ever created, by id
    std::vector<engine::Ref<Callback>> m_free;
    std::vector<engine::Ref<Callback>> m_disposableCallbacks;
    std::vector<engine::Ref<Callback>> m_permanentCallbacks;
};
}
