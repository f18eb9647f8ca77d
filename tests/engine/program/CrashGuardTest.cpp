/*
 * Forks a child for each crash, lets CrashGuard run echo in place of a message box, and reads the
 * words back through a pipe. The signal that ended the child is checked too, so the guard must not
 * swallow it.
 */
#include "engine/program/CrashGuard.h"

#include <csignal>
#include <functional>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace engine;

namespace
{
/// Crashes in a process of its own. Returns what its box says, and the signal that has ended it.
std::pair<std::string, int> Crash(const std::function<void()>& crash)
{
    int ends[2];
    EXPECT_EQ(pipe(ends), 0);
    const pid_t program = fork();
    if (program == 0)
    {
        dup2(ends[1], STDOUT_FILENO);
        for (int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT})
            std::signal(signal, SIG_DFL);   // without a sanitizer's
        const CrashGuard guard({"", {"/bin/echo", "-n", "crashed"}});
        crash();
        _exit(0);
    }
    // Without this the read would wait for ever after a run without a crash, as the parent could
    // still write.
    close(ends[1]);
    std::string said(16, 0);
    said.resize(size_t(read(ends[0], said.data(), said.size())));
    close(ends[0]);
    int status = 0;
    waitpid(program, &status, 0);
    return {said, WIFSIGNALED(status) ? WTERMSIG(status) : 0};
}

int Nest(volatile int* above)
{
    // Takes about 4 kB a call and passes its zero on, so the calls go on until the stack is used
    // up.
    volatile int here[1000] = {*above};
    return *above == 0 ? Nest(here) + here[1] : 0;
}
}

TEST(CrashGuardTest, ACrashSaysItsWords)
{
    volatile int zero = 0;
    EXPECT_EQ(Crash([&] { Nest(&zero); }), std::pair(std::string("crashed"), SIGSEGV)) << "without a stack";
    EXPECT_EQ(Crash([&] { zero = 1 / zero; }), std::pair(std::string("crashed"), SIGFPE));
    EXPECT_EQ(Crash(std::terminate), std::pair(std::string("crashed"), SIGABRT));
    EXPECT_EQ(Crash([] {}), std::pair(std::string(), 0));
}
