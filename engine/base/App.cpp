/*
 * Holds the application's facts, measures memory, opens web pages and carries work from other
 * threads into the frame loop. Begin replaces the whole state at the program's start, and the
 * getters read from it. Post queues functions under a mutex and RunPosted runs them later, outside
 * of it. OpenInBrowser reports its failures through this queue too, whether it finds them at once
 * or on the thread that waits for xdg-open.
 */
#include "engine/base/App.h"

#include "engine/base/Log.h"
#include "engine/base/text/Text.h"

#include <cstdlib>
#include <fcntl.h>
#include <fstream>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace engine::App
{
namespace
{
struct State
{
    AppFacts facts;
    bool wantsToQuit = false;
    std::deque<std::chrono::steady_clock::time_point> openedPages;   // in the browser, of the last minute
};
Global<State> state;

/// A server's content can press the buttons of the game's windows, so it could open thousands of pages.
bool MayOpenPage()
{
    constexpr size_t mostInAMinute = 20;
    std::deque<std::chrono::steady_clock::time_point>& opened = state->openedPages;
    const auto now = std::chrono::steady_clock::now();
    // The oldest page is in front, so the loop can stop at the first one that is less than a
    // minute old.
    while (!opened.empty() && now - opened.front() > std::chrono::minutes(1))
        opened.pop_front();
    // A refused page is not recorded and so doesn't prolong the wait: after 20 pages at second 0,
    // the next one opens just after second 60.
    if (opened.size() == mostInAMinute)
        return false;
    opened.push_back(now);
    return true;
}

std::mutex postMutex;
std::vector<std::function<void()>> posted;   // guarded by the mutex
}

const std::filesystem::path& DataFolder() { return state->facts.dataFolder; }
std::filesystem::path DataFile(const std::filesystem::path& name) { return DataFolder() / name.filename(); }
const std::filesystem::path& ContentFolder() { return state->facts.contentFolder; }
const std::string& Product() { return state->facts.product; }
const std::string& Version() { return state->facts.version; }
bool IsDevelopment() { return state->facts.isDevelopment; }
bool IsTouch() { return state->facts.isTouch; }
int GraphicsMemory() { return state->facts.graphicsMemory; }

std::string Setting(const std::string& key)
{
    auto found = state->facts.settings.find(key);
    return found == state->facts.settings.end() ? std::string() : found->second;
}

// The product is taken in 64 bits, since the bytes would overflow an int, and only then shifted
// down to MB: 2097152 pages of 4096 bytes give 8192.
int DeviceMemory() { return int(int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20); }

int UsedMemory()
{
    int kilobytes = 0, part = 0;
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word;)
        if ((word == "VmRSS:" || word == "VmSwap:") && status >> part)
            kilobytes += part;
    return kilobytes / 1024;
}

void Quit() { state->wantsToQuit = true; }

bool WantsToQuit() { return state->wantsToQuit; }

void OpenInBrowser(const std::string& url, std::function<void()> failed)
{
    std::string start = Lower(url.substr(0, 8));
    if (!start.starts_with("http://") && start != "https://")
    {
        Log::Error("only web pages are opened in the browser");
        return Post(std::move(failed));
    }
    // Asked after the check of the scheme, so that refused addresses don't use up the minute's
    // pages. `failed` is not called here.
    if (!MayOpenPage())
        return Log::Warning("no more pages are opened in the browser for now");

    // The arguments must be writable character arrays, hence the copies. No shell reads the
    // address; it arrives as a single argument.
    std::string program = "xdg-open";
    std::string address = url;
    char* const arguments[] = {program.data(), address.data(), nullptr};
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);   // the browser outlives the game
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    for (int output : {STDOUT_FILENO, STDERR_FILENO})   // what browsers print names the address, which may hold a key
        posix_spawn_file_actions_addopen(&files, output, "/dev/null", O_WRONLY, 0);
    // Among the other files is the lock of the data folder, which must be free once the game has ended.
    posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
    pid_t process = 0;
    // The call returns its error number instead of setting errno.
    int error = posix_spawnp(&process, program.c_str(), &files, &attributes, arguments, environ);
    posix_spawn_file_actions_destroy(&files);
    posix_spawnattr_destroy(&attributes);
    if (error)
    {
        Log::Error("no browser can be opened: " + std::string(std::strerror(error)));
        return Post(std::move(failed));
    }
    // waitpid blocks until xdg-open ends, so it gets a thread of its own. It also collects the
    // ended process, which would otherwise stay behind as a zombie.
    std::thread([process, failed = std::move(failed)] {
        int status = 0;
        waitpid(process, &status, 0);
        if (status != 0)   // xdg-open has found no browser
            Post(failed);
    }).detach();
}

void Post(std::function<void()> function)
{
    std::lock_guard lock(postMutex);
    posted.push_back(std::move(function));
}

void RunPosted()
{
    // The queue is swapped out and the lock released before anything runs. A function may
    // therefore call Post without a deadlock, and what it posts waits for the next call.
    std::vector<std::function<void()>> functions;
    {
        std::lock_guard lock(postMutex);
        functions.swap(posted);
    }
    for (const auto& function : functions)
        try
        {
            // An exception ends only this function; those behind it still run.
            function();
        }
        catch (...)
        {
            Log::Exception("posted work failed");
        }
}

void Begin(AppFacts facts)
{
    *state = {std::move(facts)};
    // The queue is not part of the state, so work left from an earlier program has to be dropped
    // separately.
    std::lock_guard lock(postMutex);
    posted.clear();
}

void SetGraphicsMemory(int megabytes) { state->facts.graphicsMemory = megabytes; }
}
