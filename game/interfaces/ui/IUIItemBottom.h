#pragma once

#include "game/interfaces/ui/IUIItem.h"

namespace KV
{
/// What a slot of the hangar's bottom panel shows.
class IUIItemBottom : public virtual IUIItem
{
public:
    virtual float Discount() const = 0;   // 0.25 is 25 %
};
}
