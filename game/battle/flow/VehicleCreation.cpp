/*
 * Converts a vehicle's creation to and from the content of a room event: a map with the view id
 * and a list that describes the vehicle. Reading checks each part, since the content comes from
 * another client.
 */
#include "game/interfaces/battle/VehicleCreation.h"

#include "game/interfaces/data/TankData.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr const char* viewIdKey = "oid";
constexpr const char* descriptionKey = "data";

// Places in the description list; they must follow the order in which ToContent fills it.
enum DescriptionIndex
{
    PositionAt,
    RotationAt,
    IsPlayerAt,
    DataAt,
    BehaviourAt,
};
}

Value VehicleCreation::ToContent() const
{
    ValueList description{position, rotation, isPlayer, data};
    // A player's list has four entries and a bot's five.
    if (!isPlayer)
        description.push_back(int(behaviour));
    return ValueMap{{viewIdKey, viewId}, {descriptionKey, description}};
}

std::optional<VehicleCreation> VehicleCreation::FromContent(const Value& content)
{
    ValueMap entries = content.Or(ValueMap());
    Value viewId = entries.Get(viewIdKey);
    ValueList list = entries.Get(descriptionKey).Or(ValueList());
    // The size is tested before any entry is read. Removal content has no list and so gives none
    // here.
    if (!viewId.Is<int>() || list.size() <= DataAt || !list[PositionAt].Is<Vec3>() ||
        !list[RotationAt].Is<Rotation>() || !list[IsPlayerAt].Is<bool>() || !list[DataAt].Is<TankData>())
        return std::nullopt;

    VehicleCreation creation{viewId.As<int>(), list[PositionAt].As<Vec3>(), list[RotationAt].As<Rotation>(),
        list[IsPlayerAt].As<bool>(), list[DataAt].As<TankData>()};
    if (list.size() > BehaviourAt)
        creation.behaviour = BotBehaviours(list[BehaviourAt].Or(-1));
    return IsMember(creation.behaviour) ? std::optional(creation) : std::nullopt;
}

Value VehicleCreation::RemovalContent(int viewId) { return ValueMap{{viewIdKey, viewId}}; }
}
