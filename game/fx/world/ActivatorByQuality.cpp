/*
 * Shows, hides or destroys its object by looking a quality number up in a list, once at the start
 * and again at each settings change that concerns it.
 */
#include "game/fx/world/ActivatorByQuality.h"

#include "engine/base/objects/Creatable.h"
#include "engine/render/Quality.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/settings/IOptions.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ActivatorByQuality)

void ActivatorByQuality::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("availableQualities", m_availableQualities)("parameter", m_parameter);
}

void ActivatorByQuality::StepStart()
{
    m_options->AddSubscriber(*this);
    Check(Quality::Level());
}

void ActivatorByQuality::StepDestroy()
{
    if (m_options)
        m_options->RemoveSubscriber(*this);
}

void ActivatorByQuality::Reaction(Message message, Params& parameters)
{
    if (message != Message::SettingsChanged)
        return;
    // Without a parameter, every settings change leads to a new look at the quality level,
    // whichever option it was about.
    if (m_parameter == GameSettingsParameter::None)
        Check(Quality::Level());
    else if (PickByValue<GameSettingsParameter>(parameters) == m_parameter)
        Check(m_options->GetParameter(m_parameter));
}

void ActivatorByQuality::Check(int quality)
{
    bool isWanted = std::ranges::count(m_availableQualities, quality) > 0;
    // In a battle a wanted object is left as it is, and a destroyed one does not return when the
    // quality changes back.
    if (!m_sceneManager->InBattle())
        Here().SetActive(isWanted);
    else if (!isWanted)
        Destroy(Here());
}
}
