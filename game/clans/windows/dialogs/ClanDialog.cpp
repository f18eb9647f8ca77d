/*
 * Shows and hides a clan tab's dialog; Show() must reactivate the object first, because OnStart()
 * switches it off when its view is disabled.
 */
#include "game/clans/windows/dialogs/ClanDialog.h"

#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ClanDialog)

void ClanDialog::OnStart() { Here().SetActive(View().IsEnabled()); }

void ClanDialog::Show()
{
    Here().SetActive(true);
    View().Open();
    View().Enable();
}

void ClanDialog::Hide() { View().Disable(); }
}
