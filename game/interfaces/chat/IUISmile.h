/*
 * Extends the common interface item with a single operation, Clear.
 */
#pragma once

#include "game/interfaces/ui/IUIItem.h"

namespace KV
{
/// A sticker.
class IUISmile : public virtual IUIItem
{
public:
    virtual void Clear() = 0;
};
}
