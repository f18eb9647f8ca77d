#pragma once

#include "engine/base/Object.h"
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
    /// Of the next level; while an upgrade runs, of finishing it at once.
    virtual engine::Ref<CurrencyValue> CurrentPrice() const = 0;
    virtual engine::Ref<Clamper> CurrentLevel() const = 0;   // 0 is the first level, -1 none yet
    virtual engine::Ref<Clamper> ProgressTime() const = 0;   // s left of the upgrade's whole time
    virtual bool IsMaxUpgrade() const = 0;
    virtual int LevelsAmount() const = 0;
    virtual std::vector<engine::Ref<IUIParameter>> UIParameters() const = 0;
};
}
