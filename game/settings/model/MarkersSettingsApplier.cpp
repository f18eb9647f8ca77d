/*
 * Keeps an on/off value for each kind of marker and tells listeners through SettingsChanged. An
 * option from a page is translated by MarkerOf and goes to SetMarker, while LoadSettings fills the
 * map first and then announces all values together. Init must come before anything that sends an
 * event.
 */
#include "game/settings/model/MarkersSettingsApplier.h"

#include "engine/resources/Prefs.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/IOptions.h"

using namespace engine;

namespace KV
{
namespace
{
std::string KeyOf(UnitMarkerType type) { return "MarkersSettings_" + NameOf(type); }
}

std::optional<UnitMarkerType> MarkerOf(GameSettingsParameter option)
{
    using enum GameSettingsParameter;
    // Message has no option here, so Apply can't switch it.
    static const std::map<GameSettingsParameter, UnitMarkerType> markers = {{MarkerPlayerName, UnitMarkerType::Nick},
        {MarkerUnitLevel, UnitMarkerType::Level}, {MarkerFlag, UnitMarkerType::Flag},
        {MarkerUnitClass, UnitMarkerType::Class}, {MarkerHP, UnitMarkerType::HP},
        {MarkerUnitModel, UnitMarkerType::UnitName}, {MarkerClanName, UnitMarkerType::ClanName},
        {MarkerClanRank, UnitMarkerType::ClanRank}};
    auto found = markers.find(option);
    return found == markers.end() ? std::nullopt : std::optional(found->second);
}

void MarkersSettingsApplier::Apply(const ValueList& parameters)
{
    // Options that stand for no marker are passed over.
    if (auto type = MarkerOf(PickByValue<GameSettingsParameter>(parameters)))
        SetMarker(*type, PickByValue<bool>(parameters));
}

void MarkersSettingsApplier::SetMarker(UnitMarkerType type, bool on)
{
    m_markers[type] = on;
    m_options->Event(Message::SettingsChanged, {GameSettingsParameter::Markers, type, on});
}

void MarkersSettingsApplier::ApplySettings() const
{
    for (const auto& [type, on] : m_markers)
        m_options->Event(Message::SettingsChanged, {GameSettingsParameter::Markers, type, on});
}

void MarkersSettingsApplier::SaveSettings()
{
    for (const auto& [type, on] : m_markers)
        Prefs::Set(KeyOf(type), int(on));
    // Setting the values and saving are separate steps, so one save covers the whole map.
    Prefs::Save();
}

void MarkersSettingsApplier::LoadSettings()
{
    // A marker that was never stored counts as on; a stored number other than 1 counts as off.
    for (auto& [type, on] : m_markers)
        if (type != UnitMarkerType::Message)   // never the player's choice
            on = Prefs::Int(KeyOf(type), 1) == 1;
    ApplySettings();
}
}
