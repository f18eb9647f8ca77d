/*
 * Takes a picture at the start or when a key is released, and writes it as a PNG file. GetScreen
 * settles the name and number at once and leaves the rest to the routine Save, which waits for the
 * drawn frame. Save is static and gets all it needs as arguments, so other components can run it
 * under names of their own.
 */
#include "game/devtools/aids/ScreenShot.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawer.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ScreenShot)

void ScreenShot::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("TransparencyCapture", m_transparencyCapture)("index", m_index)("Name", m_name)("Quality", m_quality);
    fields("ScreenOnStart", m_screenOnStart)("keyScreenShot", m_keyScreenShot);
    fields("TimeScreenShootBase", m_timeScreenShootBase)("TimeScreenShoot", m_timeScreenShoot);
    fields("ScreenTime", m_screenTime)("keyScreenShotTimer", m_keyScreenShotTimer);
    fields.Operation("GetScreen", this, &ScreenShot::GetScreen).Operation("ResetIndex", this, &ScreenShot::ResetIndex);
}

void ScreenShot::StepStart()
{
    if (m_screenOnStart)
        GetScreen();
}

void ScreenShot::StepFrame()
{
    if (Keyboard::Released(m_keyScreenShot))
        GetScreen();
}

void ScreenShot::GetScreen()
{
    if (!App::IsDevelopment())   // or a server's content could fill the disk of its guests
        return;
    // With the name "shot" the files are shot_0.png, shot_1.png and so on, until ResetIndex starts
    // again at 0.
    const std::string fileName = Format("{0}_{1}.png", m_name, m_index++);
    RunRoutine(Save(fileName, m_transparencyCapture, m_quality));
    Log::Info("created: " + fileName);
}

// The name is taken by value because the routine goes on after its caller has returned.
Routine ScreenShot::Save(std::string fileName, bool isTransparent, int quality)
{
    co_await AfterDrawing();
    Drawer* drawer = Drawer::Current();
    if (!drawer || !Camera::Main())
    {
        Log::Warning(fileName + " is not saved: nothing is drawn");
        co_return;
    }
    const PixelSize screen = Screen::Size();
    std::string png;
    // Only the opaque picture is scaled: at quality 2, a screen of 512 x 768 gives 1024 x 1536.
    if (isTransparent)
        png = EncodePng(
            screen.width, screen.height, drawer->Capture(*Camera::Main(), screen, Background::Transparent)->Pixels());
    else
        png = drawer->Picture({screen.width * quality, screen.height * quality});
    // The stream below can create a file but not its folder.
    std::filesystem::create_directories(App::DataFolder());
    if (!(std::ofstream(App::DataFile(fileName), std::ios::binary) << png))
        Log::Error(fileName + " can't be written");
}
}
