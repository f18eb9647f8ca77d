#include "engine/render/ogre/Device.h"

#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/render/GraphicsCard.h"
#include "engine/render/ogre/Shaders.h"

#include <OgreLogManager.h>
#include <OgreRenderQueueListener.h>
#include <OgreSceneManager.h>
#include <dlfcn.h>
#include <malloc.h>

namespace engine
{
namespace
{
/// Passes only OGRE's warnings and errors to our log.
struct Listener final : Ogre::LogListener
{
    void messageLogged(
        const Ogre::String& message, Ogre::LogMessageLevel level, bool, const Ogre::String&, bool&) override
    {
        if (level >= Ogre::LML_CRITICAL)
            Log::Warning("OGRE: " + message);
    }
};

/// A software renderer allocates and frees megabytes in every frame. Returning them to the system each time, and
/// faulting them in again, costs more than the game's own work.
void KeepFreedMemory()
{
    constexpr int megabyte = 1 << 20;
    mallopt(M_MMAP_THRESHOLD, 16 * megabyte);
    mallopt(M_TRIM_THRESHOLD, 128 * megabyte);
}

void* GlFunction(const char* name)
{
    auto find = reinterpret_cast<void* (*)(const char*)>(dlsym(RTLD_DEFAULT, "glXGetProcAddressARB"));
    return find ? find(name) : nullptr;
}

/// Hands each finished render queue group to the driver. A software renderer otherwise leaves its threads idle until
/// the last triangle of the picture is transformed.
struct EarlyFlush final : Ogre::RenderQueueListener
{
    void (*flush)() = reinterpret_cast<void (*)()>(GlFunction("glFlush"));

    void renderQueueEnded(Ogre::uint8 group, const Ogre::String&, bool&) override
    {
        if (flush && (group == DrawOrder::Ground || group == DrawOrder::Solid))
            flush();
    }
};

/// Returns the video memory in MB, or 0 for a software renderer. A card whose driver reports nothing is assumed to
/// share the machine's memory.
int CardMemory(const Ogre::RenderSystemCapabilities& card)
{
    if (card.getVendor() == Ogre::GPU_NVIDIA)
    {
        constexpr unsigned dedicatedKilobytes = 0x9047;   // of GL_NVX_gpu_memory_info
        int kilobytes = 0;
        if (auto read = reinterpret_cast<void (*)(unsigned, int*)>(GlFunction("glGetIntegerv")))
            read(dedicatedKilobytes, &kilobytes);
        if (kilobytes > 0)
            return kilobytes / 1024;
    }
    constexpr int isAccelerated = 0x8186;   // both of GLX_MESA_query_renderer
    constexpr int videoMegabytes = 0x8187;
    unsigned accelerated = 0;
    unsigned megabytes = 0;
    auto ask = reinterpret_cast<int (*)(int, unsigned*)>(GlFunction("glXQueryCurrentRendererIntegerMESA"));
    if (!ask || !ask(isAccelerated, &accelerated) || !ask(videoMegabytes, &megabytes))
        return App::DeviceMemory() / 4;
    return accelerated ? int(megabytes) : 0;
}
}

Device::Device(const Window* window) : m_log(std::make_unique<Ogre::LogManager>())
{
    KeepFreedMemory();
    static Listener listener;
    m_log->createLog("", true, false, true)->addListener(&listener);
    m_root = std::make_unique<Ogre::Root>("", "", "");
    try
    {
        Open(window);
    }
    catch (const Ogre::Exception& failure)
    {
        const std::string text =
            "The game needs OpenGL 3.3 from the graphics card and its driver (" + failure.getDescription() + ").";
        m_root.release();   // without a graphics context its destructor crashes
        m_log.release();   // which it goes on using
        throw std::runtime_error(text);
    }
    m_target->setAutoUpdated(false);
    const Ogre::RenderSystemCapabilities& card = *m_root->getRenderSystem()->getCapabilities();
    App::SetGraphicsMemory(CardMemory(card));
    graphicsCard =
        GraphicsCard{card.getDeviceName(), card.getDriverVersion().major * 10 + card.getDriverVersion().minor};
    m_scene = m_root->createSceneManager();
    static EarlyFlush earlyFlush;
    m_scene->addRenderQueueListener(&earlyFlush);
}

void Device::Open(const Window* window)
{
    m_root->loadPlugin(OGRE_PLUGINS "/RenderSystem_GL3Plus");
    m_root->setRenderSystem(m_root->getAvailableRenderers().at(0));
    m_root->initialise(false);

    Ogre::NameValuePairList options;
    options["vsync"] = window ? "true" : "false";
    if (window)
        options["externalWindowHandle"] = window->Handle();
    else
        options["hidden"] = "true";
    PixelSize size = window ? window->Size() : PixelSize{16, 16};
    m_target = m_root->createRenderWindow("Dustline", uint32_t(size.width), uint32_t(size.height), false, &options);
}

Device::~Device() = default;
}
