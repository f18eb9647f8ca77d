#pragma once

#include "engine/base/Math.h"
#include "engine/inject/Injected.h"
#include "engine/rooms/IRoomListener.h"
#include "engine/scene/Component.h"

namespace engine
{
class RoomClient;
class Text;
}

namespace KV
{
class DriveCar;

/// The test track: meets others in the first room there is, puts the own car on the map, follows it with the battle's
/// view and shows its speed.
class DriveTrack final : public engine::Component, public virtual engine::IRoomListener
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepLate() override;
    void StepDestroy() override;

    void OnRoomsChanged() override;
    void OnRoomEntered() override;
    void OnConnectFailed(int cause) override;

private:
    void PutCar(const engine::Ref<engine::SceneObject>& car);

    engine::Injected<engine::RoomClient> m_rooms;
    std::string m_car = "Drive/Dustfinch";
    engine::Vec3 m_start;   // of the first member; the others stand beside it
    engine::Ref<engine::SceneObject> m_camera;
    engine::Vec3 m_view{0, 24, -21};   // from the car to the camera
    engine::Ref<engine::Text> m_speed;   // kilometres an hour

    engine::Ref<DriveCar> m_own;
    engine::Vec3 m_seen;   // the place that the camera looks at
    engine::Vec3 m_seenSpeed;
};
}
