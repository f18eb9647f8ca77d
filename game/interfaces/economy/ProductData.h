#pragma once

#include "engine/base/objects/Object.h"
#include "engine/base/text/Json.h"

namespace KV
{
class IDataContainer;
class IProfile;
class IUIConsumable;
class Productions;

/// The productions of the global map, with what the player has made of them so far.
class ProductData final : public engine::Object
{
public:
    ProductData(const engine::Json& catalogue, IDataContainer& dataContainer, IProfile& profile,
        const std::vector<engine::Ref<IUIConsumable>>& consumables);

    engine::Json productDataObj;   // the catalogue as the server sent it

    const std::vector<engine::Ref<Productions>>& ProductionsData() const { return m_productions; }

private:
    std::vector<engine::Ref<Productions>> m_productions;
};
}
