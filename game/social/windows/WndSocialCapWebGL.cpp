#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/social/SocialPlatform.h"
#include "game/social/windows/ItemSocial.h"
#include "game/social/windows/LinkingWindow.h"

using namespace engine;

namespace KV
{
/// The linking window of a browser build. It has the e-mail line only.
class WndSocialCapWebGL final : public LinkingWindow
{
public:
    void Fields(FieldList& fields) override
    {
        LinkingWindow::Fields(fields);
        fields("line", m_line);
    }

private:
    void UpdateUI() override { ShowPlatform(*m_line, SocialPlatform::Mail); }

    Ref<ItemSocial> m_line;
};

ENGINE_CLASS(WndSocialCapWebGL)
}
