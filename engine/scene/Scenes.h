#pragma once

#include "engine/base/objects/Action.h"

#include <functional>
#include <memory>
#include <string>

namespace engine
{
class Json;
class SceneObject;

/// A scene change that is under way.
class SceneLoad
{
public:
    /// Also true when another request took its place.
    bool IsDone() const;
    /// The scene could not be read; the old one stays.
    bool HasFailed() const;

private:
    friend class SceneSwitcher;
    enum class State
    {
        Waiting,
        Done,
        Failed,
    };
    std::shared_ptr<State> m_state;
};

/// One scene is active at a time. A request takes effect at its place in the next frame; a later one replaces it.
namespace Scenes
{
SceneLoad Load(const std::string& name);
const std::string& ActiveName();
/// Raised for the first scene too.
Action<>& Activated();

/// Registers a handler for a key of scene files, such as "light". It is called after the scene's StepCreate calls, with
/// Null when the key is missing.
void OnKey(const std::string& key, std::function<void(const Json& value, const std::string& file)> handler);

/// Loads a scene by the full path of its file.
SceneLoad LoadFile(const std::string& file, const std::string& name);
/// Loads a scene additively: its objects join the active scene below one root called `name`, use its services and end
/// with it. The file's installer and settings are ignored.
SceneLoad AddFile(const std::string& file, const std::string& name);

/// For the frame loop
void SwitchWhenReady();
void End();
}
}
