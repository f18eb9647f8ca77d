#pragma once

#include <string>

namespace KV
{
enum class StatisticParameter : int;

/// One value of a statistic parameter, as windows show it.
class IUIStatItem
{
public:
    virtual ~IUIStatItem() = default;

    virtual StatisticParameter Parameter() const = 0;
    virtual int ValueInt() const = 0;
    virtual float Value() const = 0;
    virtual bool Percented() const = 0;   // the value is a fraction that is shown as a percentage
    virtual std::string ValueStr() const = 0;
};
}
