#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/input/Key.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/devtools/Cheat.h"
#include "game/interfaces/devtools/IConsole.h"

namespace KV
{
class ConsoleWindow;
class History;
class IUI;
class RealtimeDebug;

/// Keeps the latest log lines, writes all of them into a file in the data folder, and turns typed command lines into
/// Message::Cheat. Only a development build shows its window.
class RealtimeConsole final : public NodeSenderBase, public virtual IConsole
{
public:
    static constexpr size_t keptEntries = 1000;

    bool DebugOn() const { return m_debugColored; }
    bool IsOpen() const { return m_console; }
    void Switch();
    void AddHistory(const std::string& message, bool isOk, bool isDebug, engine::Ref<engine::SceneObject> context = {},
        std::vector<std::string> stack = {});
    const std::deque<engine::Ref<History>>& Entries() const { return m_history; }
    void UseCheat(Cheat cheat, float value, const std::string& text);
    /// Shows the window as it should be now, and handles its keys.
    void Draw();

    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepFrame() override;
    void StepDestroy() override;

private:
    void MakeWindow();
    std::string HistoryText() const;
    void ResetValues();
    void Check();
    void CheckForCheats(const std::string& line);
    void BrowseHistory(int direction);
    void FindHints();
    void NextHint();

    bool m_debug = true;
    bool m_debugColored = true;
    float m_hintHeight = 16;
    float m_hintHeightAdditional = 25;
    std::string m_version = "0.1";
    bool m_showLogsInConsole = true;
    std::string m_logFile;   // empty: the product's name
    engine::Key m_openButton = engine::Key::BackQuote;

    bool m_console = false;   // the window is open
    std::string m_currentCheat;
    int m_currentHistoryId = 0;
    std::vector<std::string> m_currentHints;
    int m_currentHintId = -1;
    std::deque<engine::Ref<History>> m_history;
    std::deque<engine::Ref<History>> m_historyCheats;
    engine::Ref<RealtimeDebug> m_hook;
    engine::Ref<ConsoleWindow> m_window;   // made when it first opens

    engine::Injected<IUI> m_ui;
};
}
