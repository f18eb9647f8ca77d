#include "engine/program/LastWords.h"

#include <array>
#include <unistd.h>

namespace engine
{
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
}
