/*
 * Starts the interface from templates that the test itself writes as JSON, and records its events.
 * The constructor writes the project and its font, and tests add windows and items before they
 * open them. SetUp then writes the root with the paths of all templates and creates it. Count and
 * Last read the listener that Listen creates, so Listen has to be called first.
 */
#include "tests/game/ui/UITest.h"

#include "engine/render/Screen.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Canvas.h"
#include "game/interfaces/ui/KELItem.h"

using namespace engine;
using namespace KV;

namespace
{
// Returns a JSON array with one quoted path for each member of the enum, in the enum's order. The
// names must match the files that Window and Item write.
template<class E> std::string Paths(const std::string& folder)
{
    std::vector<std::string> paths;
    for (E member : Members<E>())
        paths.push_back("\"" + folder + NameOf(member) + "\"");
    return "[" + Join(paths, ", ") + "]";
}

// Puts the comma before optional fields and nothing when there are none, so the JSON stays valid
// either way.
std::string With(const std::string& more) { return more.empty() ? "" : ", " + more; }
}

class UITest::Listener final : public Object, public virtual IKELEventHandler
{
public:
    void KELEventHandler(KELEvent event, KELParams& param) override { heard.push_back({event, param.GetParam()}); }
    std::vector<Heard> heard;
};

UITest::UITest()
{
    Write("project.json", R"({ "font": "Font", "palette": { "amber": "#F4AE3D" } })");
    Write("resources/Font.asset.json", R"({ "Font": { "heading": ["BebasNeue-Bold.otf", "RobotoCondensed-Bold.ttf"],
        "text": ["RobotoCondensed-Medium.ttf"], "bold": ["RobotoCondensed-Bold.ttf"] } })");
}

void UITest::SetUp()
{
    // The root is written here and not in the constructor, because a derived test may fill
    // managerFields and rootParts until now.
    Write("resources/Root.object.json",
        R"({ "Canvas": {}, "KELView": { "type": "Root" }, "NIMBOManager": { "baseFont": "Font", "sourcesListWnd": )" +
            Paths<KELWindow>("UI/Windows/") + R"(, "sourcesListItm": )" + Paths<KELItem>("UI/Items/") +
            With(managerFields) + " }" + With(rootParts) + " }");
    GameTest::SetUp();
    Screen::SetSize({1920, 1080});
    KELGUI::SetLocalizer(*localization);
    Ref<SceneObject> root = Services::Project().Create("Root");
    // The fake service can only get its canvas now, as the canvas is part of the root just
    // created.
    ui->canvas = root->Get<Canvas>();
    manager = root->Get<NIMBOManager>();
    Frame();
}

void UITest::Window(KELWindow window, const std::string& parts, const std::string& view)
{
    Write("resources/UI/Windows/" + NameOf(window) + ".object.json",
        R"({ "rect": { "anchor": "fill" }, "OpacityGroup": {}, "KELView": { "type": "Window", "window": ")" +
            NameOf(window) + "\"" + With(view) + " }" + With(parts) + " }");
}

void UITest::Item(KELItem item, const std::string& parts, const std::string& view)
{
    Write("resources/UI/Items/" + NameOf(item) + ".object.json",
        R"({ "OpacityGroup": {}, "KELView": { "type": "Item", "item": ")" + NameOf(item) + "\"" + With(view) + " }" +
            With(parts) + " }");
}

// Each call begins with a new, empty list. A reference from an earlier call belongs to the earlier
// listener, and Count and Last no longer read that one.
std::vector<UITest::Heard>& UITest::Listen()
{
    m_listener = New<Listener>();
    KELManager::AddSubscriber(*m_listener);
    return m_listener->heard;
}

int UITest::Count(KELEvent event) const { return int(std::ranges::count(m_listener->heard, event, &Heard::event)); }

ValueList UITest::Last(KELEvent event) const
{
    // Searches from the newest event backwards. Without a match the result is an empty list.
    for (auto heard = m_listener->heard.rbegin(); heard != m_listener->heard.rend(); ++heard)
        if (heard->event == event)
            return heard->values;
    return {};
}
