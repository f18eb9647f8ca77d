/*
 * Takes a bonus object from its appearance to its destruction, paced by animation clips. Activate
 * starts a clip and a delay, after which a touching vehicle makes TriggerStayed send CollectBonus.
 * The touch itself does not end the bonus: the point that receives the event calls Collect, and
 * its clip leads to BackToPoolFromAnim, which destroys the object.
 */
#include "game/battle/bonuses/MapBonusBase.h"

#include "engine/base/objects/Creatable.h"
#include "engine/physics/Collider.h"
#include "engine/resources/Fields.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/fx/EffectTarget.h"
#include "game/interfaces/fx/ISoundSettings.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV::Dustline
{
ENGINE_CLASS(MapBonusBase)

void MapBonusBase::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("activeVisualEffect", m_activeVisualEffect)("delayAfterActivateInSeconds", m_delayAfterActivateInSeconds);
    fields.Operation("ActivateFromAnim", this, &MapBonusBase::ActivateFromAnim);
    fields.Operation("BackToPoolFromAnim", this, &MapBonusBase::BackToPoolFromAnim);
}

void MapBonusBase::Activate(int spawnPointId)
{
    m_spawnPointId = spawnPointId;
    ShowEffect(false);
    Here().Get<ClipPlayer>()->Trigger("Activate");
    CallAfter(m_delayAfterActivateInSeconds, [this] { m_isActive = true; });
}

void MapBonusBase::ActivateFromAnim()
{
    PlaySound(EffectTarget::Respawn);
    ShowEffect(true);
}

void MapBonusBase::TriggerStayed(Collider& other)
{
    // Until the delay is over, touches have no effect. A vehicle that waits inside is still
    // noticed, since this runs again while it stays. The search starts at the root because the
    // collider may belong to a part of the vehicle.
    Ref<IUnitBehaviour> unit = m_isActive ? other.Here().Root().GetBelow<IUnitBehaviour>(Inactive::Skip) : nullptr;
    if (!unit || unit->IsDestroyed())
        return;
    // Stored before the event is sent, because Collect reads it to choose whether to play the
    // sound.
    m_isMineCollect = unit->IsMine();
    Dispatcher::Send(EventId::CollectBonus, EventInfo_II(m_spawnPointId, unit->OwnerID()), EventTargetType::ToAll);
}

void MapBonusBase::Collect()
{
    // The bonus may be collected through another client's report while the delay still runs here.
    // The pending call would then set m_isActive again.
    CancelCalls();
    m_isActive = false;
    if (m_isMineCollect)
        PlaySound(EffectTarget::Explosion);
    Here().Get<ClipPlayer>()->Trigger("Collect");
}

void MapBonusBase::BackToPoolFromAnim()
{
    ShowEffect(false);
    ForceKill();
}

void MapBonusBase::ForceKill() { Destroy(Here()); }

void MapBonusBase::ShowEffect(bool isShown)
{
    if (m_activeVisualEffect)
        m_activeVisualEffect->SetActive(isShown);
}

void MapBonusBase::PlaySound(EffectTarget sound)
{
    constexpr bool play = true, setParent = false;
    if (Ref<ISoundSettings> sounds = Here().Get<ISoundSettings>(); sounds && !m_mainData->BattleEnded())
        Tell(*sounds, Message::EffectRequest, {sound, play, setParent});
}
}
