#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class Particles;
}

namespace KV
{
/// For effects that begin, last and end in different ways. Each phase has an object of its own.
class StartEndParticleSystemEffect final : public engine::Component
{
public:
    void Play();
    void End();

    void Fields(engine::FieldList& fields) override;

private:
    void Show(bool isPlaying);

    engine::Ref<engine::Particles> m_root;
    engine::Ref<engine::Particles> m_start;
    engine::Ref<engine::Particles> m_main;
    engine::Ref<engine::Particles> m_end;
    bool m_isPlaying = false;
};
}
