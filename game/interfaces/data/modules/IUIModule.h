#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/ui/IUIItemBottom.h"

namespace KV
{
class Clamper;
class CurrencyValue;
class IUIParameter;
enum class ModuleType : int;

/// A module of a vehicle as the windows show it.
class IUIModule : public virtual IUIItemBottom
{
public:
    virtual ModuleType Type() const = 0;
    /// The price of the next level, or the boost price while an upgrade runs.
    virtual engine::Ref<CurrencyValue> CurrentPrice() const = 0;
    virtual engine::Ref<Clamper> CurrentLevel() const = 0;   // 0 is the first level, -1 none
    virtual engine::Ref<Clamper> ProgressTime() const = 0;   // remaining seconds out of the total
    virtual bool IsMaxUpgrade() const = 0;
    virtual int LevelsAmount() const = 0;
    virtual std::vector<engine::Ref<IUIParameter>> UIParameters() const = 0;
};
}
