/*
 * Saves pictures of a running program if PICTURES is set. Open creates the drawer, Save writes one
 * file through it, and Close releases it.
 */
#include "tests/Screenshots.h"

#include "engine/render/Drawer.h"
#include "engine/render/Screen.h"

using namespace engine;

Screenshots::Screenshots() = default;
// Defined here because unique_ptr needs the complete Drawer to delete it.
Screenshots::~Screenshots() = default;

bool Screenshots::AreWanted() { return std::getenv("PICTURES") != nullptr; }

void Screenshots::OverrideForm(std::string& locale, PixelSize& screen)
{
    if (const char* wanted = std::getenv("PICTURES_LOCALE"))
        locale = wanted;
    // A text with only one number changes the width and keeps the height.
    if (const char* wanted = std::getenv("PICTURES_SCREEN"))
        std::sscanf(wanted, "%dx%d", &screen.width, &screen.height);
}

void Screenshots::Open()
{
    if (AreWanted() && !m_drawer)
        m_drawer = Drawer::Open(nullptr);
}

void Screenshots::Close() { m_drawer.reset(); }

void Screenshots::Save(const std::string& name)
{
    // A drawer exists only if PICTURES was set, so the path below is not made from null.
    if (!m_drawer)
        return;
    const std::filesystem::path folder = std::getenv("PICTURES");
    std::filesystem::create_directories(folder);
    std::ofstream(folder / (name + ".png"), std::ios::binary) << m_drawer->Picture(Screen::Size());
}
