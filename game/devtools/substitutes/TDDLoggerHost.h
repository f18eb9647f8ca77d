#pragma once

#include "game/core/log/ILogger.h"
#include "game/devtools/substitutes/Substitute.h"

namespace KV
{
/// A log channel on which every level is off.
class TDDLoggerHost final : public engine::Object, public virtual ILogger
{
public:
    bool IsEnabled(LogLevel level) const override { return false; }
    void Write(LogLevel level, const std::string& text) override { NotImplemented(); }
};
}
