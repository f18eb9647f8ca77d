/*
 * Chooses the bridge at the first call, by whether an IJavaBridge is found, and then returns that
 * same object, so a Java bridge bound later goes unnoticed.
 */
#include "game/social/vk/VKSdk.h"

#include "engine/base/Global.h"
#include "engine/scene/inject/Services.h"
#include "game/social/vk/VkontakteAndroid.h"
#include "game/social/vk/VkontakteEditor.h"

using namespace engine;

namespace KV::Vkontakte
{
VkontakteBase& VKSdk::Instance()
{
    static Global<Ref<VkontakteBase>> bridge;
    if (*bridge)
        return **bridge;
    if (Ref<IJavaBridge> java = Services::Project().Find<IJavaBridge>())
        *bridge = New<VkontakteAndroid>(java);
    else
        *bridge = New<VkontakteEditor>();
    return **bridge;
}
}
