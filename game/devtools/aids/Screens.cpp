/*
 * Photographs a list of models in a development build. The start sets the window's size, on which
 * the size of the pictures depends; each release of Space then saves the screen under the present
 * model's name and brings up the next model. m_nowModel is the position in the list that these
 * steps share.
 */
#include "game/devtools/aids/Screens.h"

#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Screen.h"
#include "engine/resources/Fields.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/SceneObject.h"
#include "game/devtools/aids/ScreenShot.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Screens)

void Screens::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("TransparencyCapture", m_transparencyCapture)("width", m_width)("height", m_height);
    fields("GO", m_models)("QS", m_quality)("NowModel", m_nowModel);
    fields.Operation("TestAllAnims", this, &Screens::TestAllAnims);
}

void Screens::StepStart()
{
    if (!App::IsDevelopment())   // or a server's content could resize its guests' windows without end
        return SwitchOn(false);
    m_model = Here().Name;
    m_animations.clear();
    Screen::SetFullScreen(false);
    Screen::SetSize({m_width, m_height});
}

void Screens::StepFrame()
{
    // The cast turns a negative index into a huge one, so this one test refuses both ends.
    if (Keyboard::Released(Key::Space) && size_t(m_nowModel) < m_models.size())
        RunRoutine(TakeAndShowNext());
}

Routine Screens::TakeAndShowNext()
{
    const std::string fileName = m_models[m_nowModel++]->Name + ".png";
    Log::Error(fileName);
    Routine saving = ScreenShot::Save(fileName, m_transparencyCapture, m_quality);
    // The models are switched only after the save, or the picture would show the wrong one.
    co_await saving;
    // After the last of 3 models the index is 3, which matches none, so all are switched off.
    for (int i = 0; i < int(m_models.size()); ++i)
        m_models[i]->SetActive(i == m_nowModel);
}

void Screens::TestAllAnims()
{
    const Ref<ClipPlayer> player = Here().Get<ClipPlayer>();
    m_animations = player ? player->ClipNames() : std::vector<std::string>();
    for (const std::string& name : m_animations)
        Log::Info(name);
}
}
