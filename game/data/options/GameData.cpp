#include "game/interfaces/data/GameData.h"

#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/inject/Services.h"
#include "engine/resources/Prefs.h"
#include "engine/scene/World.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/MessageBoxType.h"

using namespace engine;

namespace KV
{
std::string GameData::AuthenticationKey()
{
    return App::Setting("signingKey");
}

std::string GameData::GetBundleId()
{
    return App::Product();
}

double GameData::CurrentTimeStamp()
{
    return Time().RealTime();
}

void GameData::CriticalError(const std::string& text)
{
    Prefs::Set("ServerId", -1);
    Prefs::Save();
    Params box{MessageBoxType::ServerDataError, "UI_MB_CriticalError", text, "UI_Quit"};
    if (Ref<IUI> ui = Services::Project().Get<IUI>())
        ui->Reaction(Message::MessageBox, box);
}

void GameData::QuitGame()
{
    Log::Warning("GameData.QuitGame()");
    App::Quit();
}
} // namespace KV
