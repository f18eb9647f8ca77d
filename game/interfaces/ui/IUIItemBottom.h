#pragma once

#include "game/interfaces/ui/IUIItem.h"

namespace KV
{
/// An entry of the hangar's bottom panel.
class IUIItemBottom : public virtual IUIItem
{
public:
    virtual float Discount() const = 0;   // 0.25 is 25 %
};
}
