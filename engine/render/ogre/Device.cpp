#include "engine/render/ogre/Device.h"

#include "engine/base/Log.h"

#include <OgreLogManager.h>
#include <OgreSceneManager.h>

namespace engine
{
namespace
{
/// OGRE tells a lot; only what went wrong is worth a line of ours.
struct Listener final : Ogre::LogListener
{
    void messageLogged(
        const Ogre::String& message, Ogre::LogMessageLevel level, bool, const Ogre::String&, bool&) override
    {
        if (level >= Ogre::LML_CRITICAL)
            Log::Warning("OGRE: " + message);
    }
};
}   // namespace

Device::Device(const Window* window) : m_log(std::make_unique<Ogre::LogManager>())
{
    static Listener listener;
    m_log->createLog("", true, false, true)->addListener(&listener);
    m_root = std::make_unique<Ogre::Root>("", "", "");
    try
    {
        Open(window);
    }
    catch (const std::exception& failure)   // it lives in the plugin, which is about to go
    {
        throw std::runtime_error(failure.what());
    }
    m_target->setAutoUpdated(false);
    m_scene = m_root->createSceneManager();
}

void Device::Open(const Window* window)
{
    m_root->loadPlugin(OGRE_PLUGINS "/RenderSystem_GL3Plus");
    m_root->setRenderSystem(m_root->getAvailableRenderers().at(0));
    m_root->initialise(false);

    Ogre::NameValuePairList options;
    if (window)
        options["externalWindowHandle"] = window->Handle();
    else
        options["hidden"] = "true";
    PixelSize size = window ? window->Size() : PixelSize{16, 16};
    m_target = m_root->createRenderWindow("Dustline", uint32_t(size.width), uint32_t(size.height), false, &options);
}

Device::~Device() = default;
}   // namespace engine
