#include "engine/program/CrashGuard.h"

#include <array>
#include <csignal>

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
