/*
 * Decides once, when the component is created, whether its object is active, by checking that the
 * resources contain the object file of the chosen window.
 */
#include "game/ui/framework/parts/NeedsWindow.h"

#include "engine/base/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/ui/KELWindow.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(NeedsWindow)

void NeedsWindow::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("window", m_window);
}

void NeedsWindow::StepCreate() { Here().SetActive(IsThere(m_window)); }

// The name of the enum value is part of the path, so renaming either side alone hides the button.
bool NeedsWindow::IsThere(KELWindow window)
{
    return Files::Exists("resources/UI/Windows/" + NameOf(window) + ".object.json");
}
}
