#pragma once

#include "engine/base/Decimal.h"
#include "engine/base/Global.h"
#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"
#include "game/core/values/VehicleParameter.h"
#include "game/interfaces/data/ModuleType.h"

namespace engine
{
class Json;
}

namespace KV
{
/// What the modules of all vehicles cost and how long their upgrades take, as content sets it or as the game server
/// sends it under "tankModulesInfo".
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

        /// Throws when one of the first three is missing or names no member.
        static Module FromDictionary(const engine::Json& dictionary);
        engine::Json ToDictionary() const;
        int GetPrice(int level) const;
        void Fields(engine::FieldList& fields);
    };
    using Modules = engine::OrderedMap<ModuleType, Module>;

    static engine::Ref<TankModuleInfos> Instance() { return *m_instance; }   // none while there is no such component
    /// The price, in gold, of finishing an upgrade that still takes so many minutes. Needs the component.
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
