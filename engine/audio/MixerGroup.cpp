/*
 * Adds up decibels from a group to the root of its tree, where one map holds the volumes set by
 * name from whichever group.
 */
#include "engine/audio/MixerGroup.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"

namespace engine
{
ENGINE_CLASS(MixerGroup)

void MixerGroup::Fields(FieldList& fields) { fields("parent", Parent)("volume", Volume)("volumeName", VolumeName); }

void MixerGroup::SetVolume(const std::string& name, float decibels) { Root().m_volumes[name] = decibels; }

float MixerGroup::Decibels() const
{
    const std::map<std::string, float>& volumes = const_cast<MixerGroup*>(this)->Root().m_volumes;
    auto named = volumes.find(VolumeName);
    // Volumes of -6 here and -14 in the parent give -20 decibels, a gain of 0.1.
    return Volume + (named == volumes.end() ? 0 : named->second) + (Parent ? Parent->Decibels() : 0);
}

float MixerGroup::Gain() const { return std::pow(10.f, Decibels() / 20); }

MixerGroup& MixerGroup::Root() { return Parent ? Parent->Root() : *this; }
}
