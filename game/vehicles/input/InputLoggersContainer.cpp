/*
 * Keeps axis values apart by source and picks the strongest on request.
 */
#include "game/vehicles/input/InputLoggersContainer.h"

namespace KV
{
InputLogger& InputLoggersContainer::GetLogger(InputSender sender)
{
    auto found = std::ranges::find(m_loggers, sender, &InputLogger::sender);
    // A new logger may move the vector's elements, so don't keep a reference from an earlier call.
    return found != m_loggers.end() ? *found : m_loggers.emplace_back(InputLogger{sender, {}});
}

float InputLoggersContainer::GetAxis(InputSender sender, Axis axis) const
{
    auto found = std::ranges::find(m_loggers, sender, &InputLogger::sender);
    return found != m_loggers.end() ? found->GetAxis(axis) : 0;
}

float InputLoggersContainer::GetAxis(Axis axis) const
{
    float strongest = 0;
    // External 0.4 and UI -0.7 give -0.7, sign included.
    for (const InputLogger& logger : m_loggers)
        if (float value = logger.GetAxis(axis);
            logger.sender != InputSender::Archive && std::abs(value) > std::abs(strongest))
            strongest = value;
    return strongest;
}
}
