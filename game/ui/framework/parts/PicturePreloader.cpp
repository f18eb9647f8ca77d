#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Drawer.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Component.h"
#include "engine/widgets/Sprite.h"

using namespace engine;

namespace KV
{
/// Decodes large pictures one at a time while its object is shown, so that the window that needs them opens quickly.
class PicturePreloader final : public Component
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
            CallAfter(delay += interval, [path] { Load(path); });
    }

private:
    static void Load(const std::string& path)
    {
        Ref<Sprite> sprite = Resources::Load<Sprite>(path);
        if (!sprite || !sprite->Texture())
            Log::Error("There is no picture " + path + " to preload");
        else if (Drawer::Current())
            sprite->Texture()->Pixels();   // decodes the file, which would otherwise wait for the first draw
    }

    std::vector<std::string> m_paths;
};

ENGINE_CLASS(PicturePreloader)
}
