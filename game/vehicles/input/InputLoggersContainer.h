#pragma once

#include "engine/base/OrderedMap.h"
#include "game/interfaces/vehicles/Axis.h"
#include "game/interfaces/vehicles/InputSender.h"

namespace KV
{
/// The last value of each axis from one source.
struct InputLogger
{
    float GetAxis(Axis which) const { return axis.Get(which); }
    void SetAxis(Axis which, float value) { axis[which] = value; }

    InputSender sender = InputSender::None;
    engine::OrderedMap<Axis, float> axis;
};

/// Merges the axes: each source writes its own value.
class InputLoggersContainer
{
public:
    /// Creates a missing logger.
    InputLogger& GetLogger(InputSender sender);
    void SetAxis(InputSender sender, Axis axis, float value) { GetLogger(sender).SetAxis(axis, value); }
    float GetAxis(InputSender sender, Axis axis) const;
    /// Returns the value of largest magnitude of all sources but Archive. Of equal ones the older logger's counts.
    float GetAxis(Axis axis) const;

    /// In the order of their creation.
    const std::vector<InputLogger>& Loggers() const { return m_loggers; }

private:
    std::vector<InputLogger> m_loggers;
};
}
