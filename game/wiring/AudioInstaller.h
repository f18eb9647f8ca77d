#pragma once

#include "engine/scene/inject/Services.h"
#include "game/interfaces/data/BundlesLoadedSignal.h"

namespace KV
{
/// Binds the music, sound and voice services. Their templates are in a bundle, so it waits for BundlesLoadedSignal.
class AudioInstaller final : public engine::Object, public virtual engine::ITick
{
public:
    void Initialize() override;

private:
    void Install();
    template<class Service> void Load(const std::string& name);

    engine::Injected<Signals::BundlesLoadedSignal> m_bundlesLoaded;
};
}
