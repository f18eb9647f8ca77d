#pragma once

#include "engine/input/Key.h"
#include "engine/scene/Component.h"

namespace KV
{
/// Saves numbered screenshots in the data folder.
class ScreenShot final : public engine::Component
{
public:
    /// Saves the screen at `quality` times its size once the frame is drawn. A transparent picture has the screen's
    /// size.
    static engine::Routine Save(std::string fileName, bool isTransparent, int quality);

    void GetScreen();
    void ResetIndex() { m_index = 0; }

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepFrame() override;

private:
    bool m_transparencyCapture = false;
    int m_index = 0;
    std::string m_name;
    int m_quality = 1;
    bool m_screenOnStart = false;
    engine::Key m_keyScreenShot = engine::Key::Space;

    // Settings of a timed series of pictures. Nothing takes one yet.
    float m_timeScreenShootBase = 1;
    float m_timeScreenShoot = 1;
    bool m_screenTime = false;
    engine::Key m_keyScreenShotTimer = engine::Key::F11;
};
}
