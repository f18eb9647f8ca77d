#pragma once

#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"

namespace KV
{
/// Reads entries of a profile that the game server sent: `fields("Email", email)("DaysInARow", days)`. A missing entry
/// leaves its variable as it is. So does an unreadable one, which is logged.
class ProfileFields
{
public:
    /// Both must outlive the reader.
    ProfileFields(const engine::Json& data, ILogger& logger) : m_data(data), m_logger(logger) {}

    template<class T> const ProfileFields& operator()(const char* key, T& field) const
    {
        const engine::Json* value = m_data.Find(key);
        if (!value)
            return *this;
        if (std::optional<T> read = Convert<T>(*value))
            field = std::move(*read);
        else
            m_logger.Error("the profile's {0} can't be read", key);
        return *this;
    }

    /// Leaves out the list's unreadable entries.
    template<class T> const ProfileFields& operator()(const char* key, std::vector<T>& list) const
    {
        const engine::Json* values = m_data.Find(key);
        if (!values)
            return *this;
        if (!values->IsList())
        {
            m_logger.Error("the profile's {0} is not a list", key);
            return *this;
        }
        list.clear();
        for (const engine::Json& value : values->Items())
            if (std::optional<T> read = Convert<T>(value))
                list.push_back(std::move(*read));
            else
                m_logger.Error("the profile's {0} has the invalid entry {1}", key, value.Write());
        return *this;
    }

private:
    const engine::Json& m_data;
    ILogger& m_logger;
};
}
