/*
 * Joins the audio system's list on activation and leaves it on deactivation, whereupon the
 * listener before it takes over.
 */
#include "engine/audio/SoundListener.h"

#include "engine/audio/Audio.h"
#include "engine/base/objects/Creatable.h"

namespace engine
{
ENGINE_CLASS(SoundListener)

void SoundListener::StepActivate() { Audio::Current().Add(*this); }
void SoundListener::StepDeactivate() { Audio::Current().Remove(*this); }
Ref<SoundListener> SoundListener::Current() { return Audio::Current().Listener(); }
}
