#include "engine/program/LastWords.h"

#include <array>
#include <csignal>
#include <unistd.h>

namespace engine
{
namespace
{
LastWords onCrash;

void Crashed(int signal)
{
    onCrash.Say();
    raise(signal);   // its handler is the system's again, which also keeps the crash for a debugger
}

void Replace(void (*known)(int), const struct sigaction& by)
{
    for (int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT})
        if (struct sigaction now; sigaction(signal, nullptr, &now) == 0 && now.sa_handler == known)
            sigaction(signal, &by, nullptr);
}
}

/// A crash may come from anywhere, such as the midst of an allocation. So this allocates nothing and takes no locks.
void LastWords::Say() const
{
    [[maybe_unused]] const ssize_t written = write(STDERR_FILENO, text.data(), text.size());
    std::array<char*, 8> arguments{};
    for (size_t i = 0; i < std::min(box.size(), arguments.size() - 1); ++i)
        arguments[i] = const_cast<char*>(box[i].c_str());
    if (box.empty() || _Fork() != 0)
        return;
    closefrom(STDERR_FILENO + 1);
    execv(arguments[0], arguments.data());
    _exit(1);
}

CrashGuard::CrashGuard(LastWords words)
{
    onCrash = std::move(words);
    static std::array<char, 65536> stack;   // the usual one may have run out
    const stack_t other{.ss_sp = stack.data(), .ss_flags = 0, .ss_size = stack.size()};
    sigaltstack(&other, nullptr);
    struct sigaction ours = {};
    ours.sa_handler = Crashed;
    ours.sa_flags = SA_ONSTACK | SA_NODEFER | SA_RESETHAND;
    Replace(SIG_DFL, ours);   // a sanitizer has its own
}

CrashGuard::~CrashGuard()
{
    struct sigaction usual = {};
    usual.sa_handler = SIG_DFL;
    Replace(Crashed, usual);
}
}
