#pragma once

#include "engine/resources/Asset.h"

namespace engine
{
/// Sounds whose volume is changed together. Groups form a tree: a sound passes its own group and all above it.
class MixerGroup final : public Asset
{
public:
    void Fields(FieldList& fields) override;

    Ref<MixerGroup> Parent;
    float Volume = 0;   // decibels
    std::string VolumeName;   // the name under which its volume is exposed, such as "MusicVolume"

    /// Sets the volume of every group of this tree that has this name for it.
    void SetVolume(const std::string& name, float decibels);
    /// The sum of this group's volume and its ancestors'.
    float Decibels() const;
    /// Decibels() as a linear gain.
    float Gain() const;

private:
    MixerGroup& Root();

    std::map<std::string, float> m_volumes;   // of the whole tree, by name; kept at its root
};
}
