/*
 * Starts the engine from its command line and project file, runs frames until a quit is requested,
 * and takes everything down in order. Both public constructors parse their words into Options and
 * meet in the private one, which mounts the content, hands the project's entries to the modules,
 * and makes window, world and services before it loads the first scene. Run sets up the two guards
 * and paces the frames. Frame keeps the fixed order of phases within one frame, with the physics
 * steps in its midst.
 */
#include "engine/program/Program.h"

#include "engine/audio/Audio.h"
#include "engine/base/App.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/text/Json.h"
#include "engine/input/Input.h"
#include "engine/input/SdlWindow.h"
#include "engine/navigation/NavMaps.h"
#include "engine/net/WebCall.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/program/CrashGuard.h"
#include "engine/program/FreezeGuard.h"
#include "engine/render/Drawer.h"
#include "engine/render/Quality.h"
#include "engine/render/Screen.h"
#include "engine/resources/Layers.h"
#include "engine/resources/Prefs.h"
#include "engine/resources/Resources.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Tween.h"
#include "engine/scene/World.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Widgets.h"

#include <csignal>
#include <fstream>
#include <iostream>
#include <sstream>

namespace engine
{
namespace fs = std::filesystem;

struct Program::Options
{
    fs::path content = "content";
    fs::path data;
    fs::path settings;
    std::string scene;
    std::string failure;   // only show it
    bool isTouch = false;
    bool isHeadless = false;
    bool isDevelopment = false;
    std::optional<std::string> unknown;   // the first word that is no option
};

namespace
{
constexpr const char* failureOption = "--failure";   // for the program itself
constexpr const char* usage = R"(Options:
  --touch           play by the rules of a touch screen, with the mouse as finger
  --data FOLDER     preferences, downloads and saves; else in the user's data folder
  --settings FILE   signing key and addresses; else settings.json in the data folder
  --content FOLDER  content
  --scene NAME      the first scene
  --headless        no window and no sound
  --development     debug drawing and the console
)";

// Set by the signal handler in Run and cleared by its loop; a handler may do little more than set
// such a flag.
std::atomic<bool> wasHeld = false;   // the process was suspended

fs::path UserFolder(const std::string& product)
{
    const char* base = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    // An empty XDG_DATA_HOME counts as unset. With HOME as /home/a and the product Game this gives
    // /home/a/.local/share/Game.
    fs::path above = base && *base ? fs::path(base) : fs::path(home ? home : ".") / ".local" / "share";
    return above / product;
}

std::optional<Json> ReadOptional(const fs::path& file)
{
    // A file that can't be read gives nothing without a message, since it is optional. One that
    // can't be parsed also gives nothing, but is logged.
    std::optional<std::string> text = ReadFile(file);
    if (!text)
        return std::nullopt;
    std::string error;
    std::optional<Json> json = Json::Parse(*text, &error);
    if (!json)
        Log::Error(file.string() + ": " + error);
    return json;
}

std::vector<std::string> CommandLine(int argc, char** argv)
{
    std::vector<std::string> words(argv + 1, argv + argc);
#ifdef DUSTLINE_DEVELOPMENT
    words.push_back("--development");
#endif
    return words;
}

/// "rooms.address" for the entry "address" of "rooms".
void Flatten(const Json& json, const std::string& prefix, std::map<std::string, std::string>& settings)
{
    for (const auto& [key, value] : json.Members())
    {
        // Only objects are descended into. Other values that are no text, such as numbers and
        // lists, are kept as the JSON that Write makes of them.
        if (value.IsObject())
            Flatten(value, prefix + key + ".", settings);
        else
            settings[prefix + key] = value.IsText() ? value.Text() : value.Write();
    }
}

/// Hands the entries of the project file to the modules that they are for.
void Configure(const Json& project)
{
    Layers::Set(project["layers"], project["touching"]);
    Palette::Set(project["palette"]);
    std::vector<std::string> qualities;
    for (const Json& name : project["quality"].Items())
        qualities.push_back(name.Text());
    Quality::SetNames(std::move(qualities));
    Input::Begin(project["input"]);
    Widgets::Begin(project);
}
}

Program::Options Program::Parse(const std::vector<std::string>& words)
{
    Options options;
    const std::map<std::string_view, std::function<void(const std::string&)>> withValue = {
        {"--content", [&](const std::string& value) { options.content = value; }},
        {"--data", [&](const std::string& value) { options.data = value; }},
        {"--settings", [&](const std::string& value) { options.settings = value; }},
        {"--scene", [&](const std::string& value) { options.scene = value; }},
        {failureOption, [&](const std::string& value) { options.failure = value; }},
    };
    for (size_t i = 0; i < words.size(); ++i)
    {
        // An option that lacks its value because it is the last word matches none of the branches
        // below and ends up as the unknown one. A value is taken as it is, even if it looks like
        // an option.
        if (auto known = withValue.find(words[i]); known != withValue.end() && i + 1 < words.size())
            known->second(words[++i]);
        else if (words[i] == "--touch")
            options.isTouch = true;
        else if (words[i] == "--development")
            options.isDevelopment = true;
        else if (words[i] == "--headless")
            options.isHeadless = true;
        else if (!options.unknown)
            options.unknown = words[i];
    }
    return options;
}

// The try block also covers the constructor that this one delegates to. Its handler must leave
// through exit, as a constructor's handler would otherwise throw the exception again at its end.
Program::Program(const Setup& setup, int argc, char** argv)
try : Program(setup, Parse(CommandLine(argc, argv)), std::make_unique<Clock>(Clock::Source::Device))
{
}
catch (const std::exception& failure)   // such as preferences that can't be read, or an old graphics card
{
    std::cerr << failure.what() << '\n';
    std::exit(1);
}

// Exceptions reach the caller here, where the constructor above ends the process.
Program::Program(const Setup& setup, const std::vector<std::string>& words)
    : Program(setup, Parse(words), std::make_unique<Clock>(Clock::Source::Steps))
{
}

Program::Program(const Setup& setup, const Options& options, std::unique_ptr<Clock> clock)
    : m_clock(std::move(clock)),
      m_content(fs::absolute(options.content).string())
{
    if (options.unknown)
    {
        // Parse doesn't know --help, so it arrives here as an unknown word. It exits with 0, a
        // mistaken option with 2, both before anything is opened.
        const bool isHelp = options.unknown == "--help";
        std::cerr << (isHelp ? "" : "Unknown option " + *options.unknown + "\n") << usage;
        std::exit(isHelp ? 0 : 2);
    }
    // This is the process that a dying program starts through its LastWords: it shows the message
    // and ends before it touches content or preferences.
    if (!options.failure.empty())
    {
        SdlWindow::ShowFailure(setup.Name, options.failure);
        std::exit(0);
    }
    ++detail::programNumber;   // resets all Global values

    AppFacts facts;
    facts.product = setup.Name;
    facts.contentFolder = m_content;
    facts.dataFolder = options.data.empty() ? UserFolder(setup.Name) : options.data;
    facts.isTouch = options.isTouch;
    facts.isDevelopment = options.isDevelopment;
    if (auto settings = ReadOptional(options.settings.empty() ? facts.dataFolder / "settings.json" : options.settings))
        Flatten(*settings, "", facts.settings);

    if (!Files::Mount(m_content, "/"))
        Log::Error("there is no content folder " + m_content);
    std::shared_ptr<const Json> project = Files::ReadJson("/project.json");
    // Without a project file an empty value takes its place, so the lookups below need no check.
    // The reference keeps the temporary alive until the constructor ends.
    const Json& data = project ? *project : Json();
    facts.version = data["version"].Text();
    // This has to come before App::Begin, which is given the facts by move; the data folder can't
    // be read from them afterwards.
    Prefs::Open((facts.dataFolder / "preferences.json").string(), data["preferences"]);
    App::Begin(std::move(facts));
    Configure(data);
    m_audio = std::make_unique<Audio>(options.isHeadless ? nullptr : Speakers::Open());
    if (!options.isHeadless && !m_audio->TheSpeakers())
        Log::Warning("there is no sound device");
    if (!options.isHeadless)
        OpenWindow(setup.Name);

    // The world comes before the services, because they are attached to its staying root.
    m_world = std::make_unique<World>(*m_clock);
    m_services = MakeOwned<Services>();
    m_world->StayingRoot().SetServices(m_services.get());
    m_services->SetRoot(MakeObject("Project"));
    m_services->Root()->StayAcrossScenes();
    Binder binder(*m_services);
    if (setup.Install)
        World::Guard("the project's installer failed", nullptr, [&] { setup.Install(binder); });
    // Comes after the installer, so that everything it has bound is known by now.
    m_services->MakeAtOnce();

    // The command line wins over the project file. If neither names a scene, the program starts
    // without one.
    std::string first = options.scene.empty() ? data["firstScene"].Text() : options.scene;
    if (!first.empty())
        Scenes::Load(first);
}

void Program::OpenWindow(const std::string& title)
{
    m_window = SdlWindow::Open(title, {1280, 720});
    // Without a window the constructor still runs to its end. Run then finds the request to quit,
    // draws no frame and returns 1.
    if (!m_window)
        return App::Quit();
    try
    {
        m_drawer = Drawer::Open(m_window.get());
        Screen::Show(m_window.get());
    }
    catch (const std::exception& failure)
    {
        // The user sees the reason in a window, then the exception goes on, and the constructor
        // for the command line prints it and exits.
        SdlWindow::ShowFailure(title, failure.what());
        throw;
    }
}

// The notice comes first, while scenes, services and world still exist. The services go before the
// world that holds their root, and the content is unmounted last. The remaining members follow in
// reverse order of declaration, so the drawer ends before its window.
Program::~Program()
{
    World::Guard("a notice of the end failed", nullptr, [] { (*App::Quitting)(); });
    Scenes::End();
    m_world->DestroyAll(m_world->StayingRoot());
    m_services.reset();
    m_world.reset();
    Resources::End();
    Files::Unmount(m_content);
}

int Program::Run()
{
    constexpr std::chrono::seconds longestStall{60};   // after a shorter one a battle goes on
    constexpr int unseenFrameRate = 50;   // a battle goes on for the others while its window is hidden
    const bool hasScreen = !App::WantsToQuit();   // without one the program quits before its first frame
    std::signal(SIGCONT, [](int) { wasHeld = true; });
    // The texts are put together now, since a crash handler can't allocate. With a window, the box
    // starts this same executable again with the failure option; without one, only the error
    // output gets the text.
    const auto words = [this](const std::string& reason) {
        const std::string text =
            reason + "\nIf you have joined a stranger's server, that may have sent it on purpose.\n";
        LastWords said{text, {}};
        if (m_window)
            said.box = {"/proc/self/exe", failureOption, text};
        return said;
    };
    m_crashGuard = std::make_unique<CrashGuard>(words("The game has crashed, perhaps because of its content."));
    FreezeGuard::Limits limits;
    constexpr int ours = 1536;   // more than our own content takes while a 4K window without a graphics card is resized
    // Half the device's memory, within bounds: of 2048 MB half would be 1024, so 1536 applies;
    // 6000 gives 3000; 16384 gives the default of 4096.
    limits.megabytes = std::clamp(App::DeviceMemory() / 2, ours, limits.megabytes);   // before it swaps without end
    m_freezeGuard = std::make_unique<FreezeGuard>(
        limits, words("The game has ended: its content asks for more than this machine can do."));
    auto nextFrame = std::chrono::steady_clock::now(), lastFrame = nextFrame;
    while (!App::WantsToQuit())
    {
        const auto now = std::chrono::steady_clock::now();
        const bool wasAway = now - std::exchange(lastFrame, now) > longestStall;
        // The exchange stands first so that the flag is cleared even after a short stop; otherwise
        // a later long frame would pass for a suspension. The notice needs both, the signal and a
        // gap of over 60 s.
        if (wasHeld.exchange(false) && wasAway)
            World::Guard("a notice of the pause failed", nullptr, [] { (*App::Paused)(); });
        Frame();
        m_freezeGuard->CountFrame();
        const int rate = m_window && !m_window->IsMinimised() ? m_window->RefreshRate() : unseenFrameRate;
        // At 60 Hz the next frame is due 16,666 microseconds after the last one was. A frame that
        // is late sets the schedule to the present, so lost time isn't made up by a burst of
        // frames.
        nextFrame = std::max(nextFrame + std::chrono::microseconds(1'000'000 / rate), std::chrono::steady_clock::now());
        std::this_thread::sleep_until(nextFrame);
    }
    return hasScreen ? 0 : 1;
}

// The order of the phases matters. StartWaiting precedes the physics, the frame steps and the late
// steps, so that what an earlier phase has created is started before the next one reaches it.
void Program::Frame(double seconds)
{
    World& world = *m_world;
    m_clock->Step(seconds);
    m_clock->BeginFrame();
    if (m_window)
        World::Guard("a notice of the window failed", nullptr, [&] { m_window->Poll(); });
    World::Guard("a notice of the screen's size failed", nullptr, Screen::Update);
    Input::BeginFrame();
    world.TheRoutines().BeginFrame();

    Log::DeliverWaiting();
    App::RunPosted();
    MoveWebCalls();
    World::Guard("what came from outside failed", nullptr, [&] { world.AtFrameStart()(); });

    // Switching here lets the new scene's objects start and take part in this same frame.
    Scenes::SwitchWhenReady();

    world.StartWaiting();
    PhysicsSteps();
    NavMaps::Current().Update();

    world.StartWaiting();
    World::Guard("a notice of the widgets failed", nullptr, Widgets::Frame);

    Services::Project().Tick();
    // The active services may be the project's own, which must not tick twice in a frame.
    if (&Services::Active() != &Services::Project())
        Services::Active().Tick();
    world.FrameSteps();

    world.TheRoutines().Frame();
    ClipPlayer::PlayAll(m_clock->FrameTime());
    world.TheTweens().Frame(m_clock->FrameTime());

    world.StartWaiting();
    world.LateSteps();
    World::Guard("what was to leave failed", nullptr, [&] { world.AtFrameEnd()(); });
    m_audio->Frame(m_clock->RealFrameTime());

    // Done before layout and drawing, so that neither meets destroyed objects. The second call
    // below clears what the routines destroy after drawing.
    world.RemoveDestroyed();
    World::Guard("the layout failed", nullptr, Canvas::UpdateAll);
    // A drawer exists only if a window was opened before it, so the window needs no check of its
    // own.
    if (m_drawer && !m_window->IsMinimised())
        World::Guard("drawing failed", nullptr, [&] { m_drawer->Draw(); });
    m_clock->CountFrame();

    world.TheRoutines().AfterDrawing();
    world.RemoveDestroyed();
}

void Program::PhysicsSteps()
{
    PhysicsWorld& physics = PhysicsWorld::Current();
    // Frame time is saved up and spent in whole steps. With a step of 0.02 s, a frame of 0.05 s
    // runs two steps and leaves 0.01 s for the next frame.
    m_physicsTime += m_clock->FrameTime();
    m_clock->SetInPhysics(true);
    for (; m_physicsTime >= Clock::FixedStep(); m_physicsTime -= Clock::FixedStep())
    {
        physics.BeginStep();
        m_world->PhysicsSteps();
        physics.Step();
        m_world->TheRoutines().AfterPhysicsStep();
    }
    m_clock->SetInPhysics(false);
    // The rest is below one step, so this passes a fraction from 0 to under 1: 0.01 s of 0.02 s
    // gives 0.5.
    physics.ShowBetweenSteps(float(m_physicsTime / Clock::FixedStep()));
}
}
