#pragma once

#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/fx/ISounds.h"

namespace KV
{
/// The sandbox is silent: vehicles and scenery ask for sounds, and none comes.
class TDDSounds final : public Substitute<ISounds>
{
public:
    std::vector<engine::Ref<Resource>> Resources() const override { NotImplemented(); }
    engine::Pending<engine::Ref<engine::SoundSource>> Play(
        int id, engine::Vec3 position, bool loop, engine::Ref<engine::SoundSource> source) override
    {
        return engine::Pending<engine::Ref<engine::SoundSource>>([](const auto& answer) {});
    }
    void Play(engine::Ref<engine::SoundClip> clip, SoundMixer mixer, engine::Vec3 position) override {}
};
}
