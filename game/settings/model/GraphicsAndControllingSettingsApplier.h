/*
 * Extends the graphics applier with on/off options held in one map; the options not in that map
 * are handled by the base class.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "game/settings/model/GraphicsSettingsApplier.h"
#include "game/settings/model/OptionsParameters.h"

namespace KV
{
/// The page GraphicsAndControlling: graphics, and four switches for the battle.
class GraphicsAndControllingSettingsApplier final : public GraphicsSettingsApplier
{
public:
    void Fields(engine::FieldList& fields) override;

    bool IsOn(GameSettingsParameter option) const { return m_flags.At(option); }
    void Set(GameSettingsParameter option, bool value);

    void Apply(const engine::ValueList& parameters) override;
    void SaveSettings() override;
    void LoadSettings() override;

private:
    std::vector<OptionsParameters> m_defaults;
    // Apply, SaveSettings and LoadSettings go by the keys listed here, so an entry added here is
    // also stored and loaded. The values hold until LoadSettings replaces them.
    engine::OrderedMap<GameSettingsParameter, bool> m_flags{{GameSettingsParameter::FloatingJoystickMove, false},
        {GameSettingsParameter::FloatingJoystickAiming, false}, {GameSettingsParameter::TurretLock, false},
        {GameSettingsParameter::ShowDamage, false}};
};
}
