#pragma once

#include "engine/input/Window.h"

#include <OgreRenderWindow.h>
#include <OgreRoot.h>

#include <memory>

namespace engine
{
/// OGRE's root and render window. A program without a window gets a hidden one, since the device needs it.
class Device
{
public:
    explicit Device(const Window* window);
    ~Device();

    Ogre::RenderWindow& Target() { return *m_target; }
    Ogre::SceneManager& Scene() { return *m_scene; }

private:
    void Open(const Window* window);

    std::unique_ptr<Ogre::LogManager> m_log;
    std::unique_ptr<Ogre::Root> m_root;
    Ogre::RenderWindow* m_target = nullptr;
    Ogre::SceneManager* m_scene = nullptr;
};
}
