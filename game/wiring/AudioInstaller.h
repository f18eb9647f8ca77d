#pragma once

#include "engine/scene/inject/Services.h"
#include "game/interfaces/data/BundlesLoadedSignal.h"

namespace KV
{
/// Binds the services that are heard. They are content, so they come with the bundles.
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
