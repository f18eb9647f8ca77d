#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
/// An entry of the console's history.
class History : public engine::Object
{
public:
    explicit History(std::string message);

    const std::string& Message() const { return m_message; }
    std::string DateFormat() const;   // "[hh:mm:ss] " in cyan
    virtual bool IsDebug() const { return false; }
    virtual std::string HistoryString() const { return ""; }
    virtual std::vector<std::string> Stack(size_t startIndex) const { return {}; }

private:
    std::string m_message;
    std::tm m_dateTime;
};

/// A command that was typed.
class HistoryCheat final : public History
{
public:
    HistoryCheat(std::string line, bool isOk) : History(std::move(line)), m_isOk(isOk) {}

    std::string HistoryString() const override;

private:
    bool m_isOk;
};

/// A logged line.
class HistoryLog final : public History
{
public:
    HistoryLog(std::string text, std::string contextName, std::vector<std::string> stack)
        : History(std::move(text)),
          m_contextName(std::move(contextName)),
          m_stack(std::move(stack))
    {
    }

    bool showStack = false;

    bool IsDebug() const override { return true; }
    std::string HistoryString() const override;
    std::vector<std::string> Stack(size_t startIndex) const override;

private:
    std::string m_contextName;   // of the object that the line was logged for; may be empty
    std::vector<std::string> m_stack;
};
}
