/*
 * Puts a script named xdg-open first in PATH, which writes its argument to a file that Take reads
 * and removes.
 */
#include "tests/BrowserSpy.h"

namespace fs = std::filesystem;

BrowserSpy::BrowserSpy(const fs::path& folder) : m_record(folder / "opened-address"), m_oldPath(getenv("PATH"))
{
    const std::string record = "'" + m_record.string() + "'";
    // The address is written under a name with the process id and then renamed, so Take can't read
    // half of it.
    std::ofstream(folder / "xdg-open") << "#!/bin/sh\nprintf %s \"$1\" >" + record + ".$$\n"
                                       << "mv " + record + ".$$ " + record + "\n";
    fs::permissions(folder / "xdg-open", fs::perms::owner_all);
    setenv("PATH", (folder.string() + ":" + m_oldPath).c_str(), 1);
}

BrowserSpy::~BrowserSpy() { setenv("PATH", m_oldPath.c_str(), 1); }

std::optional<std::string> BrowserSpy::Take()
{
    std::string address;
    if (!std::getline(std::ifstream(m_record), address))
        return std::nullopt;
    fs::remove(m_record);
    return address;
}
