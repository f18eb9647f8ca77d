/*
 * Turns a click into a store page or a step back, using the child's view index. The addresses come
 * from the window's Fields data, so a store can be added there without a change to this code.
 */
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/data/link/IWebPageManager.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
/// A window of the browser build whose buttons open the game's pages in the stores of other platforms.
class WndSelectPlatformCapWebGL final : public VNController
{
public:
    void Fields(FieldList& fields) override
    {
        VNController::Fields(fields);
        fields("stores", m_stores);
    }

    void OnChildClick(const KELViewEventArgs& e) override
    {
        // The stores are looked up first, so an entry under index 100 would take the place of
        // Back. An index that is neither a store nor Back does nothing.
        if (const std::string* address = m_stores.Find(e.Index()))
            m_webPageManager->OpenURL(*address);
        else if (e.IndexAs<Button>() == Button::Back)
            NIMBOManager::NavigateBack();
    }

    void OnWindowOpened(KELWindow window) override
    {
        // While the ranks window is open on top, this one takes no part.
        if (window == KELWindow::Ranks)
            View().Disable();
    }

    void OnWindowClosed(KELWindow window) override
    {
        if (window == KELWindow::SocialCapWebGL)
            View().Enable();
    }

private:
    enum class Button
    {
        Back = 100,
    };

    OrderedMap<int, std::string> m_stores;   // addresses by the view index of their buttons

    Injected<IWebPageManager> m_webPageManager;
};

ENGINE_CLASS(WndSelectPlatformCapWebGL)
}
