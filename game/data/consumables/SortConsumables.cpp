/*
 * Sorts a vehicle's consumables in rounds: each round moves its matches to a new list, which
 * replaces the old one at the end. An item taken early is gone for later rounds, so the order of
 * the rounds is the priority. Matches keep their relative order.
 */
#include "game/interfaces/data/consumables/SortConsumables.h"

#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/link/Status.h"

using namespace engine;

namespace KV
{
void Sort(std::vector<Ref<IUIConsumable>>& consumables, const IUIUnit& vehicle)
{
    std::vector<Ref<IUIConsumable>> sorted;
    auto take = [&](auto wanted, size_t limit = SIZE_MAX) {
        for (size_t i = 0, taken = 0; i < consumables.size() && taken < limit;)
        {
            if (!wanted(*consumables[i]))
            {
                ++i;
                continue;
            }
            sorted.push_back(consumables[i]);
            // The index stays after an erase, since the next item has moved to it.
            consumables.erase(consumables.begin() + int(i));
            ++taken;
        }
    };
    auto has = [&](Status status) {
        return [&vehicle, status](IUIConsumable& item) { return vehicle.GetConsumableStatus(item.ID()) == status; };
    };
    auto isCheaper = [](IUIConsumable& item) { return item.Discount() > 0; };
    auto isForAll = [](IUIConsumable& item) { return !item.IsVip(); };

    take(has(Status::Installed), 1);
    take(has(Status::Bought));
    // With nothing installed or bought, one item without discount or VIP leads the list.
    if (sorted.empty())
        take([&](IUIConsumable& item) { return !isCheaper(item) && isForAll(item); }, 1);
    take(isCheaper);
    take(isForAll);
    // What is left here are VIP items without a discount.
    sorted.insert(sorted.end(), consumables.begin(), consumables.end());
    consumables = std::move(sorted);
}
}
