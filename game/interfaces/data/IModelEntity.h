#pragma once

namespace KV
{
/// A vehicle as the showroom looks up its model.
class IModelEntity
{
public:
    virtual ~IModelEntity() = default;

    virtual int ID() const = 0;
    virtual std::string ModelPath() const = 0;
};
}
