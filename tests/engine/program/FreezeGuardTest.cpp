/*
 * Runs a child process with made-up frames under a FreezeGuard and checks whether the guard ends
 * it. The child's output goes into a pipe, so the parent learns from the exit code and the text
 * whether the box was shown. Computing and waiting are kept apart, because the guard is to judge
 * the first alone.
 */
#include "engine/program/FreezeGuard.h"

#include <fcntl.h>
#include <filesystem>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace engine;
using namespace std::chrono_literals;

namespace
{
/// In a process of its own that holds a lock and mixes sounds. Returns its exit code, and what its box says: how many
/// locks it holds.
std::pair<int, std::string> RunFrames(FreezeGuard::Limits limits, const std::vector<std::chrono::milliseconds>& frames,
    std::chrono::milliseconds waiting = 0s)
{
    int ends[2];
    EXPECT_EQ(pipe(ends), 0);
    const pid_t program = fork();
    if (program == 0)
    {
        dup2(ends[1], STDOUT_FILENO);
        const std::string lock = std::filesystem::temp_directory_path() / ("running.lock-" + std::to_string(getpid()));
        open(lock.c_str(), O_CREAT | O_WRONLY, 0600);   // as ./play passes it on
        // The open descriptor outlives the name, and /proc still lists it under that name, so the
        // shell's count would show a lock passed on to the box.
        unlink(lock.c_str());
        FreezeGuard guard(limits, {"", {"/bin/sh", "-c", "echo frozen $(ls -l /proc/$$/fd | grep -c running.lock)"}});
        const auto compute = [](std::chrono::milliseconds time) {
            for (const auto end = std::chrono::steady_clock::now() + time; std::chrono::steady_clock::now() < end;)
                ;
        };
        // Computes 2 ms in every 20 or so, beside the frames.
        std::thread([compute] {
            for (;; std::this_thread::sleep_for(18ms))
                compute(2ms);
        }).detach();
        for (const std::chrono::milliseconds computing : frames)
        {
            compute(computing);
            std::this_thread::sleep_for(waiting);
            guard.CountFrame();
        }
        _exit(0);
    }
    close(ends[1]);
    char told[16];
    const ssize_t size = read(ends[0], told, sizeof told);   // none once all who could write have ended
    close(ends[0]);
    int status = 0;
    waitpid(program, &status, 0);
    return {WEXITSTATUS(status), std::string(told, size_t(size))};
}
}

TEST(FreezeGuardTest, AProgramEndsWhoseFramesTakeTooMuch)
{
    const std::pair fine(0, std::string()), frozen(1, std::string("frozen 0\n"));
    constexpr FreezeGuard::Limits limits{.frozen = 1s, .slow = 500ms};
    EXPECT_EQ(RunFrames(limits, std::vector(8, 200ms)), fine);
    // Each frame lasts 1.1 s by the clock but computes for only 0.4.
    EXPECT_EQ(RunFrames(limits, {400ms, 400ms}, 700ms), fine);
    // In 4 s the sound thread computes about 400 ms, twice the limit, which must not count against
    // the frame.
    EXPECT_EQ(RunFrames({.frozen = 200ms, .slow = 100ms}, {0s}, 4s), fine);
    EXPECT_EQ(RunFrames(limits, {20s}), frozen);
    // No frame reaches 1 s here; it is the 800 ms ones, above the slow limit, that end it.
    EXPECT_EQ(RunFrames(limits, {800ms, 200ms, 800ms, 800ms}), frozen);
    EXPECT_EQ(RunFrames({.megabytes = 1}, {20s}), frozen);
}
