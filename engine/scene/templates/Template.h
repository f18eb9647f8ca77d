#pragma once

#include "engine/base/text/Json.h"
#include "engine/resources/Asset.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
class TreeContext;

/// The description of a tree of scene objects, with everything that it extends already merged in.
class Template final : public Asset
{
public:
    Template(std::shared_ptr<const Json> description, std::string file);

    const Json& Description() const { return *m_description; }
    const std::string& File() const { return m_file; }

    /// Makes the objects with their stored values. Injection and steps follow: see Services::Create.
    struct Made
    {
        Owned<SceneObject> root;
        std::vector<std::pair<Component*, std::vector<class InjectedBase*>>> parts;   // in file order
    };
    Made Make() const;
    /// The same for objects of a scene file.
    static Made Make(const Json& description, TreeContext& context);

private:
    std::shared_ptr<const Json> m_description;
    std::string m_file;
};

/// Returns the description with all `extends` resolved, its children's too.
Json WithExtensions(const Json& description, const std::string& file);
}
