#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/link/IDataTransfer.h"

namespace Http
{
class Response;
}

namespace KV
{
class ILocalization;
class ILogger;
class ISceneManager;
class IUI;
enum class MessageBoxType : int;

/// Posts one kind of request to its path and answers with DataResponse.
class ServerDataTransfer : public ScriptableSenderBase, public virtual IDataTransfer
{
public:
    void Fields(engine::FieldList& fields) override;

    KV::DataKey DataKey() const override { return m_dataKey; }
    void Send(const engine::OrderedMap<std::string, int>& intParameters,
        const engine::OrderedMap<std::string, std::string>& stringParameters,
        const engine::OrderedMap<std::string, engine::Value>& objectParameters) override;

private:
    void Answer(const Http::Response& response, bool result, const engine::Params& parameters);
    void Explain(const Http::Response& response);
    void ShowBox(MessageBoxType type, const std::string& title, const std::string& text);

    KV::DataKey m_dataKey{};
    bool m_critical = true;   // every failure shows a message box
    bool m_sendFullData = false;   // listeners get the answer as Json instead of JsonPrefs
    std::string m_path;

    engine::Injected<IUI> m_ui;
    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<ILocalization> m_localization;
    engine::Injected<ILogger> m_log{"http"};
};
}
