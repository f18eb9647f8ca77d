#pragma once

#include <filesystem>

/// Takes the place of the system's browser while it lives: records the address and opens nothing.
class BrowserSpy
{
public:
    /// The folder holds the spy's files.
    explicit BrowserSpy(const std::filesystem::path& folder);
    ~BrowserSpy();
    BrowserSpy(const BrowserSpy&) = delete;

    /// Returns the address opened since the last call, or none.
    std::optional<std::string> Take();

private:
    std::filesystem::path m_record;
    std::string m_oldPath;
};
