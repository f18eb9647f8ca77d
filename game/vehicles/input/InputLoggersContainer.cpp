#include "game/vehicles/input/InputLoggersContainer.h"

namespace KV
{
float InputLoggersContainer::GetAxis(Axis axis) const
{
    float strongest = 0;
    for (const auto& [sender, logger] : m_loggers)
        if (float value = logger.Get(axis); sender != InputSender::Archive && std::abs(value) > std::abs(strongest))
            strongest = value;
    return strongest;
}
}
