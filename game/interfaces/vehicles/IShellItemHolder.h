#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class ShellItem;

/// The shells of the game. An unknown name or id gives the first one.
class IShellItemHolder
{
public:
    virtual ~IShellItemHolder() = default;

    virtual const std::vector<std::string>& GetNames() const = 0;
    virtual engine::Ref<ShellItem> GetByName(const std::string& name) const = 0;
    virtual engine::Ref<ShellItem> GetById(int id) const = 0;
};
}
