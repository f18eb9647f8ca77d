#pragma once

#include "engine/base/OrderedMap.h"
#include "game/interfaces/settings/IGameSettingsApplier.h"
#include "game/interfaces/settings/UnitMarkerType.h"

namespace KV
{
class IOptions;

/// What the markers over vehicles show.
class MarkersSettingsApplier final : public IGameSettingsApplier
{
public:
    void Init(const engine::Ref<IOptions>& options) { m_options = options; }

    bool GetMarker(UnitMarkerType type) const { return m_markers.At(type); }
    void SetMarker(UnitMarkerType type, bool on);

    void Apply(const engine::ValueList& parameters) override;
    /// Sends SettingsChanged for every value.
    void ApplySettings() const;
    void SaveSettings() override;
    void LoadSettings() override;

private:
    engine::OrderedMap<UnitMarkerType, bool> m_markers{{UnitMarkerType::Nick, true}, {UnitMarkerType::Message, false},
        {UnitMarkerType::Level, true}, {UnitMarkerType::Class, true}, {UnitMarkerType::Flag, true},
        {UnitMarkerType::HP, true}, {UnitMarkerType::UnitName, true}, {UnitMarkerType::ClanName, true},
        {UnitMarkerType::ClanRank, true}};
    engine::Ref<IOptions> m_options;
};

enum class GameSettingsParameter : int;

/// The switch that an option stands for; none for options of another kind.
std::optional<UnitMarkerType> MarkerOf(GameSettingsParameter option);
}
