#pragma once

#include "engine/scene/inject/Binder.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine
{
class Audio;
class Clock;
class CrashGuard;
class Drawer;
class FreezeGuard;
class SdlWindow;
class World;

/// The name and the installer of a program.
struct Setup
{
    std::string Name;
    std::function<void(Binder&)> Install;   // the project's services
};

/// One lives at a time. It reads start options, settings and project.json, makes the project's services, opens the
/// first scene, and runs the frames.
///
/// --content FOLDER, --data FOLDER, --settings FILE, --scene NAME, --touch, --headless
class Program
{
public:
    Program(const Setup& setup, int argc, char** argv);
    /// A test's program: without a window, and with a clock that only Frame moves.
    Program(const Setup& setup, const std::vector<std::string>& options);
    ~Program();

    /// Runs frames until App::Quit. Returns the exit code.
    int Run();
    /// Runs one frame. A stepped clock advances by `seconds`.
    void Frame(double seconds = 0.02);

private:
    struct Options;

    static Options Parse(const std::vector<std::string>& words);
    Program(const Setup& setup, const Options& options, std::unique_ptr<Clock> clock);
    void OpenWindow(const std::string& title);
    void PhysicsSteps();

    std::unique_ptr<CrashGuard> m_crashGuard;
    std::unique_ptr<FreezeGuard> m_freezeGuard;   // both end last, since the end counts as a frame too
    std::unique_ptr<Clock> m_clock;
    std::string m_content;
    std::unique_ptr<SdlWindow> m_window;   // none when headless
    std::unique_ptr<Drawer> m_drawer;
    std::unique_ptr<Audio> m_audio;
    std::unique_ptr<World> m_world;
    Owned<Services> m_services;
    double m_physicsTime = 0;   // game time that the physics steps have not caught up with
};
}
