#pragma once

#include "engine/base/Global.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/maths/Decimal.h"
#include "engine/scene/Component.h"
#include "game/core/values/VehicleParameter.h"
#include "game/interfaces/data/modules/ModuleType.h"

namespace engine
{
class Json;
}

namespace KV
{
/// The prices and upgrade times of the vehicle modules. They come from content, or from JSON in the form of the game
/// server's "tankModulesInfo".
class TankModuleInfos final : public engine::Component
{
public:
    /// One kind of module: the parameters that it raises, and the price of each level.
    struct Module
    {
        ModuleType type = ModuleType::None;
        VehicleParameter primaryParameter = VehicleParameter::None;
        VehicleParameter secondaryParameter = VehicleParameter::None;
        engine::Decimal priceRatio = 1;
        std::vector<engine::Decimal> prices;

        /// Throws when the type or a parameter is missing or unknown.
        static Module FromDictionary(const engine::Json& dictionary);
        engine::Json ToDictionary() const;
        int GetPrice(int level) const;
        void Fields(engine::FieldList& fields);
    };
    using Modules = engine::OrderedMap<ModuleType, Module>;

    static engine::Ref<TankModuleInfos> Instance() { return *m_instance; }   // null without a live component
    /// The price, in gold, of finishing an upgrade with this many minutes left. Needs a live component.
    static int GetQuickDeliveryPrice(float minutes) { return Instance()->DeliveryPrice(minutes); }

    const std::vector<float>& InventionTime() const { return m_inventionTime; }   // minutes, by level

    void LoadFromDictionary(const engine::Json& dictionary);
    engine::Json ToDictionary() const;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override { m_instance = engine::Ref<TankModuleInfos>(*this); }

private:
    int DeliveryPrice(float minutes) const;

    static inline engine::Global<engine::Ref<TankModuleInfos>> m_instance;

    std::vector<engine::Decimal> m_speedupPrices;   // of a whole upgrade, by level
    std::vector<float> m_inventionTime;
    Modules m_modules;
};

/// The module tables of the last import. They stay when the component is gone.
struct TankModules
{
    static inline engine::Global<TankModuleInfos::Modules> modules;
};
}
