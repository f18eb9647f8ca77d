#include "engine/base/Creatable.h"
#include "engine/base/Log.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Component.h"

using namespace engine;

namespace KV
{
/// Loads large pictures one at a time while its object is shown, so that the window that needs them opens quickly.
class AssetPreloader final : public Component
{
public:
    void Fields(FieldList& fields) override
    {
        Component::Fields(fields);
        fields("paths", m_paths);
    }

    void StepStart() override
    {
        constexpr double interval = 0.2;   // seconds
        double delay = 0;
        for (const std::string& path : m_paths)
            CallAfter(delay += interval, [path] {
                if (!Resources::LoadAsset(path))
                    Log::Error("There is no asset " + path + " to preload");
            });
    }

private:
    std::vector<std::string> m_paths;
};

ENGINE_CLASS(AssetPreloader)
}
