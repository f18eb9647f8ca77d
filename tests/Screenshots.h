#pragma once

#include <memory>
#include <string>

namespace engine
{
class Drawer;
}

/// Saves screenshots of a test's program in the folder that the environment variable PICTURES names. Without that
/// variable it does nothing; with it the test needs a display.
class Screenshots
{
public:
    Screenshots();
    ~Screenshots();

    static bool AreWanted();
    /// Opens the renderer, if pictures are wanted. It must be closed before the program ends.
    void Open();
    void Close();
    void Save(const std::string& name);

private:
    std::unique_ptr<engine::Drawer> m_drawer;
};
