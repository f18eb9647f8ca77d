#pragma once

#include "engine/render/Screen.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Canvas.h"
#include "tests/EngineTest.h"

/// An interface of 1920 × 1080 units on a screen of the same size, from a template that the test writes.
class WidgetsTest : public EngineTest
{
protected:
    WidgetsTest()
    {
        Write("project.json", R"({ "font": "Font", "palette": { "amber": "#F4AE3D" } })");
        Write("resources/Font.asset.json", R"({ "Font": { "heading": ["BebasNeue-Bold.otf", "RobotoCondensed-Bold.ttf"],
            "text": ["RobotoCondensed-Medium.ttf"], "bold": ["RobotoCondensed-Bold.ttf"] } })");
    }

    /// The children of a canvas that fills the screen.
    engine::Canvas& Show(const std::string& children)
    {
        std::string name = "Root" + std::to_string(++m_shown);   // a file that has just been read is not read again
        Write("resources/" + name + ".object.json", R"({ "Canvas": {}, "children": [)" + children + "] }");
        Start();
        engine::Screen::SetSize({1920, 1080});
        root = engine::Services::Active().Create(name);
        canvas = root->Get<engine::Canvas>();
        canvas->UpdateNow();
        return *canvas;
    }

    engine::LayoutRect& Rect(std::string_view path) { return *root->Find(path)->Get<engine::LayoutRect>(); }
    template<class T> T& Get(std::string_view path) { return *root->Find(path)->Get<T>(); }
    /// In canvas units from the lower left corner.
    engine::Rectangle Place(std::string_view path)
    {
        const engine::Bounds place = Rect(path).OnCanvas();
        return {place.Min.x, place.Min.y, place.Size().x, place.Size().y};
    }

    engine::Ref<engine::SceneObject> root;
    engine::Ref<engine::Canvas> canvas;

private:
    int m_shown = 0;
};

namespace engine
{
inline std::ostream& operator<<(std::ostream& out, const Rectangle& r)
{
    return out << '[' << r.x << ", " << r.y << ", " << r.width << " x " << r.height << ']';
}
}
