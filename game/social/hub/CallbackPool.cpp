/*
 * Lends numbered callbacks to code that calls the hosting page and routes the page's answers back
 * by id. A callback moves from the free list to the list of its type, while the map keeps it
 * findable throughout. A disposable one returns to the free list after its answer; a permanent one
 * stays lent. When none is free, the pool grows.
 */
#include "game/social/hub/CallbackPool.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CallbackPool)

void CallbackPool::Fields(FieldList& fields)
{
    NodeSingleton::Fields(fields);
    fields("initializeAtStart", m_initializeAtStart)("initPoolSize", m_initPoolSize);
    fields("warningOnCallbackExceedLimit", m_warningOnCallbackExceedLimit)("callbackLimit", m_callbackLimit);
    // Registers the two operations under the names by which the page calls them.
    fields.Operation("callbackHandler", this, &CallbackPool::CallbackHandler);
    fields.Operation("setMailruEventId", this, &CallbackPool::SetMailruEventId);
}

void CallbackPool::StepStart()
{
    if (m_initializeAtStart)
        Initialize();
}

void CallbackPool::Initialize()
{
    // The flag is set before the size is checked, so a wrong size is reported once and not tried
    // again. GetCallback still works then, creating callbacks on demand.
    if (std::exchange(m_isInitialized, true))
        return;
    Log::Info("HS: CallbackPool initialize");
    if (m_initPoolSize < 1)
        return Log::Error("pool size must be greater than 0", this);
    for (int i = 0; i < m_initPoolSize; ++i)
        m_free.push_back(CreateNewCallback());
}

Ref<Callback> CallbackPool::CreateNewCallback()
{
    constexpr const char* limitWarning =
        "total amount of callback is {0}\n probably you forget to destroy some permanent callback \n"
        " if you want to increase amount of callback limit change [callbackLimit] in  CallbackPool \n"
        " If you want to disable this check, please make  [warningOnCallbackExceedLimit] = false";
    Ref<Callback> callback = New<Callback>();
    m_callbacks[callback->Id()] = callback;
    // The new callback is already counted: with the default limit of 10, the tenth brings the
    // first warning. It is handed out all the same.
    if (m_warningOnCallbackExceedLimit && CurrentPoolSize() >= m_callbackLimit)
        Log::Warning(Format(limitWarning, CurrentPoolSize()), this);
    return callback;
}

Ref<Callback> CallbackPool::GetCallback(CallbackType type)
{
    if (m_free.empty())
        m_free.push_back(CreateNewCallback());
    // Taken from the front and returned to the back, so a used id rests as long as possible: with
    // 0 to 4 free, 0 comes back behind 4.
    Ref<Callback> callback = m_free.front();
    m_free.erase(m_free.begin());
    callback->type = type;
    if (type == CallbackType::PERMANENT)
        m_permanentCallbacks.push_back(callback);
    else if (type == CallbackType::DISPOSABLE)
        m_disposableCallbacks.push_back(callback);
    return callback;
}

Ref<Callback> CallbackPool::Find(const Json& number) const
{
    auto found = number.IsNumber() ? m_callbacks.find(number.Whole()) : m_callbacks.end();
    return found == m_callbacks.end() ? nullptr : found->second;
}

void CallbackPool::CallbackHandler(std::string answer)
{
    Json json = Json::Parse(answer).value_or(Json());
    Ref<Callback> callback = Find(json["id"]);
    if (!callback)
        return Log::Error("the page answers an unknown callback", this);
    Log::Info(Format("HS: callbackId={0}", callback->Id()));
    // Runs while the callback is still lent, so an action that asks the pool for another callback
    // cannot receive this one.
    if (callback->action)
        callback->action(json["object"], *callback);
    if (callback->type != CallbackType::DISPOSABLE)
        return;
    std::erase(m_disposableCallbacks, callback);
    // Cleared before it is free again. A repeated answer to this id then finds no action and the
    // type UNKNOWN, and changes nothing unless the callback has been lent anew.
    callback->Reset();
    m_free.push_back(callback);
}

void CallbackPool::SetMailruEventId(std::string parameters)
{
    Log::Info("setMailruEventId params=" + parameters);
    Json json = Json::Parse(parameters).value_or(Json());
    Ref<Callback> callback = Find(json["callbackId"]);
    if (!callback || !json["mailruEventId"].IsNumber())
        return Log::Error("the page names an event for an unknown callback", this);
    callback->mailruEventId = json["mailruEventId"].Whole();
}
}
