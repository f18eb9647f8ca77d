#pragma once

#include "engine/base/Global.h"
#include "engine/base/objects/Action.h"

#include <filesystem>
#include <map>

namespace engine
{
/// The start-up configuration of the application.
struct AppFacts
{
    std::filesystem::path dataFolder;   // preferences, bundles and saves
    std::filesystem::path contentFolder;
    std::map<std::string, std::string> settings;   // of the settings file, "rooms.address" for an entry of "rooms"
    std::string product;
    std::string version;
    bool isDevelopment = false;
    bool isTouch = false;
    int graphicsMemory = 0;   // MB
};

/// Application-wide settings, state and events.
namespace App
{
const std::filesystem::path& DataFolder();
/// The file of this name in the data folder. Folders in the name don't count: templates hold such names, and any server
/// that a player joins sends him templates.
std::filesystem::path DataFile(const std::filesystem::path& name);
const std::filesystem::path& ContentFolder();
std::string Setting(const std::string& key);   // empty when missing
const std::string& Product();
const std::string& Version();
bool IsDevelopment();
bool IsTouch();   // whether the touch controls are in use

int DeviceMemory();   // MB
int UsedMemory();   // by this process, also what is swapped out
int GraphicsMemory();

/// Ends the program after this frame.
void Quit();
/// http and https only, and 20 pages in a minute. Calls `failed` in a later frame when no browser opens.
void OpenInBrowser(
    const std::string& url, std::function<void()> failed = [] {});
/// Runs the function at the start of the next frame. Other threads may call only this and UsedMemory.
void Post(std::function<void()> function);

inline Global<Action<>> FocusGained;
inline Global<Action<>> Paused;   // the process was suspended for long; not raised on focus loss
inline Global<Action<>> Quitting;

// For the program's start and its frame loop
void Begin(AppFacts facts);   // call it after programNumber was incremented
void SetGraphicsMemory(int megabytes);
bool WantsToQuit();
void RunPosted();
}
}
