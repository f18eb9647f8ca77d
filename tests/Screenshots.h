#pragma once

#include <memory>
#include <string>

namespace engine
{
class Drawer;
struct PixelSize;
}

/// Saves screenshots of a test's program in the folder that the environment variable PICTURES names. Without that
/// variable it does nothing; with it the test needs a display.
class Screenshots
{
public:
    Screenshots();
    ~Screenshots();

    static bool AreWanted();
    /// PICTURES_LOCALE=ru_RU and PICTURES_SCREEN=2400x1080 show a test's windows in another language and size. Its
    /// checks of English texts or pixel positions may then fail.
    static void OverrideForm(std::string& locale, engine::PixelSize& screen);
    /// Opens the renderer, if pictures are wanted. It must be closed before the program ends.
    void Open();
    void Close();
    void Save(const std::string& name);

private:
    std::unique_ptr<engine::Drawer> m_drawer;
};
