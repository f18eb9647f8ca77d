#pragma once

#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/GameTest.h"
#include "tests/fakes/FakeInput.h"
#include "tests/fakes/FakeLocalization.h"
#include "tests/fakes/FakeMainData.h"
#include "tests/fakes/FakeOptions.h"
#include "tests/fakes/FakeProfile.h"
#include "tests/fakes/FakeUI.h"

/// The interface on a screen of 1920 × 1080, with windows and items from templates that the test writes.
class UITest : public GameTest
{
protected:
    UITest();
    void SetUp() override;

    /// Writes a window's template. `parts` holds its controller and children, `view` more fields of its view:
    /// `Window(KELWindow::Stat, R"("VNController": {})")`.
    void Window(KV::KELWindow window, const std::string& parts, const std::string& view = "");
    void Item(KV::KELItem item, const std::string& parts, const std::string& view = "");

    /// Opens the window and runs a frame, so that it starts.
    template<class T = KV::KELController>
    engine::Ref<T> Open(KV::KELWindow window, const engine::ValueList& values = {})
    {
        KV::KELGUI::Show(window, values);
        Frame();
        return KV::KELGUI::GetWindowController(window).As<T>();
    }
    /// Returns the number of objects directly below the UI root.
    int OpenObjects() const { return manager->Here().ChildCount(); }

    /// Listen starts recording all UI events.
    struct Heard
    {
        KV::KELEvent event;
        engine::ValueList values;
    };
    std::vector<Heard>& Listen();
    int Count(KV::KELEvent event) const;
    /// Returns the values of the last such event.
    engine::ValueList Last(KV::KELEvent event) const;

    engine::Ref<KV::NIMBOManager> manager;
    engine::Ref<KV::FakeUI> ui = Fake<KV::FakeUI>();
    engine::Ref<KV::FakeInput> input = Fake<KV::FakeInput>();
    engine::Ref<KV::FakeProfile> profile = Fake<KV::FakeProfile>();
    engine::Ref<KV::FakeOptions> options = Fake<KV::FakeOptions>();
    engine::Ref<KV::FakeLocalization> localization = Fake<KV::FakeLocalization>();
    engine::Ref<KV::FakeMainData> mainData = Fake<KV::FakeMainData>();

    std::string rootParts;   // more parts of the root object, or more fields; set before SetUp
    std::string managerFields;

private:
    class Listener;
    engine::Ref<Listener> m_listener;
};
