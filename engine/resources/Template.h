#pragma once

#include "engine/base/Json.h"
#include "engine/resources/Asset.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
class FieldContext;

/// An object with all below it, as a file describes it. What it extends is already merged in.
class Template final : public Asset
{
public:
    Template(std::shared_ptr<const Json> description, std::string file);

    const Json& Description() const { return *m_description; }
    const std::string& File() const { return m_file; }
    /// Whether the root has a part of this class, without making it.
    bool HasPart(std::string_view className) const { return m_description->Find(className); }

    /// Makes the objects with their stored values. Injection and steps follow: see Services::Create.
    struct Made
    {
        Owned<SceneObject> root;
        std::vector<std::pair<Component*, std::vector<class InjectedBase*>>> parts;   // in file order
    };
    Made Make() const;
    /// The same for objects of a scene file.
    static Made Make(const Json& description, FieldContext& context);

private:
    std::shared_ptr<const Json> m_description;
    std::string m_file;
};

/// Lays one description over another: objects field by field, parts by class name, children by name.
Json Extended(const Json& base, const Json& over);
/// With everything that it and its children extend.
Json WithExtensions(const Json& description, const std::string& file);
}
