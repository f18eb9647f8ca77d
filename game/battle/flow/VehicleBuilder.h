#pragma once

#include "engine/base/objects/Injected.h"
#include "game/interfaces/battle/VehicleCreation.h"

namespace engine
{
class RoomClient;
class SceneObject;
class Template;
}

namespace KV
{
class ILogger;
class IMainData;
class IPlayerListController;
class IUnitBehaviour;

/// Builds one vehicle: at once its root object with the network components, then the model when it has loaded.
class VehicleBuilder final : public engine::Object
{
public:
    VehicleBuilder(VehicleCreation creation, int sender) : m_creation(std::move(creation)), m_sender(sender) {}

    /// Doesn't call back when the root object is destroyed before its model has loaded.
    void Build(std::function<void(IUnitBehaviour& unit)> onBuilt);

    struct Look
    {
        std::string name;   // of the root object
        std::string bundle;   // that holds the model
    };
    /// The same with a name and a model of the caller's choice. The vehicle record must have its battle vehicle.
    void Build(const Look& look, std::function<void(IUnitBehaviour& unit)> onBuilt);

private:
    std::string ObjectName() const;
    bool MakeRoot(const std::string& name);
    IUnitBehaviour& AttachModel(const engine::Ref<engine::Template>& model);

    VehicleCreation m_creation;
    int m_sender;
    engine::Ref<engine::SceneObject> m_root;

    engine::Injected<IMainData> m_mainData;
    engine::Injected<IPlayerListController> m_playerListController;
    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<ILogger> m_logger{"battle"};
};
}
