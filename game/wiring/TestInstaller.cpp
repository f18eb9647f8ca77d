/*
 * Binds the effects contract of a scene to what is made from one template.
 */
#include "game/wiring/TestInstaller.h"

#include "engine/base/objects/Creatable.h"
#include "game/interfaces/fx/IEffects.h"

using namespace engine;

ENGINE_CLASS(TestInstaller)

void TestInstaller::Install(Binder& bind) { bind.Contract<KV::IEffects>().FromTemplate("_ProjectContext/Effects"); }
