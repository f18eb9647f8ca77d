#pragma once

#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
/// The state of reading a template or a scene: the root of its paths, and the references that are resolved after all
/// its objects exist.
class TreeContext final : public FieldContext
{
public:
    using FieldContext::FieldContext;
    /// The context of a component's fields.
    static TreeContext& Of(const FieldSource& source) { return dynamic_cast<TreeContext&>(source.context); }

    void FindLater(const FieldSource& path, Taker take) override;
    void BindLater(const FieldSource& operations, Subscriber subscribe) override;
    /// Defers a function until every object of the file exists.
    void Later(std::function<void()> finding) { m_findings.push_back(std::move(finding)); }
    /// Resolves the references that were read so far.
    void FindAll();

    Ref<SceneObject> root;   // of the file
    Ref<SceneObject> owner;   // whose values are being read

private:
    Ref<SceneObject> FindByPath(const Ref<SceneObject>& start, const std::string& path) const;
    bool Bind(const Ref<SceneObject>& start, const std::string& operation, const Subscriber& subscribe) const;

    std::vector<std::function<void()>> m_findings;
};
}
