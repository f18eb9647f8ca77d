#pragma once

#include "engine/base/OrderedMap.h"
#include "game/interfaces/vehicles/Axis.h"
#include "game/interfaces/vehicles/InputSender.h"

namespace KV
{
/// The last value of each axis from one source.
using InputLogger = engine::OrderedMap<Axis, float>;

/// Merges the axes: each source writes its own value.
class InputLoggersContainer
{
public:
    void SetAxis(InputSender sender, Axis axis, float value) { m_loggers[sender][axis] = value; }
    float GetAxis(InputSender sender, Axis axis) const
    {
        const InputLogger* logger = m_loggers.Find(sender);
        return logger ? logger->Get(axis) : 0;
    }
    /// The strongest value of all sources; of equal ones that of the source which wrote first.
    float GetAxis(Axis axis) const;

    /// In the order in which they first wrote.
    const engine::OrderedMap<InputSender, InputLogger>& Loggers() const { return m_loggers; }

private:
    engine::OrderedMap<InputSender, InputLogger> m_loggers;
};
}
