#include "engine/scene/templates/TreeContext.h"

#include "engine/base/Log.h"

namespace engine
{
void TreeContext::FindLater(const FieldSource& from, Taker take)
{
    const std::string path = from.json.Text();
    const std::string shown = path.empty() ? from.json.Write() : path;
    Later([=, this, start = owner, place = from.Place()] {
        bool isFound = false;
        if (Ref<SceneObject> object = FindByPath(start, path))
        {
            object->ForEachPart([&](Component& part) { isFound = isFound || take(part); });
            isFound = isFound || take(*object);
        }
        if (!isFound)
            Log::Error(place + ": there is no " + shown + " of the right kind");
    });
}

void TreeContext::BindLater(const FieldSource& operations, Subscriber subscribe)
{
    for (const Json& item : operations.json.Items())
        Later([=, this, start = owner, operation = item.Text(), place = operations.Place()] {
            if (!Bind(start, operation, subscribe))
                Log::Error(place + ": there is no operation " + operation);
        });
}

void TreeContext::FindAll()
{
    for (const auto& find : std::exchange(m_findings, {}))
        find();
}

/// Resolves a path of object names. It starts at the root of the file in which it was written. After that file was
/// merged into another its root is unknown, so the nearest ancestor of `start` that has such a child is used. "self"
/// is `start`, for files that others extend and that therefore can't say ".".
Ref<SceneObject> TreeContext::FindByPath(const Ref<SceneObject>& start, const std::string& path) const
{
    if (path == "self")
        return start;
    if (!root || path == ".")
        return root;
    for (Ref<SceneObject> above = start; above; above = above->Parent())
        if (Ref<SceneObject> found = above->Find(path))
            return found;
    return root->Find(path);
}

/// Finds "[path:]Component.Operation" and subscribes it. Without a path it searches the ancestors, then the file's
/// root.
bool TreeContext::Bind(const Ref<SceneObject>& start, const std::string& operation, const Subscriber& subscribe) const
{
    const size_t colon = operation.find(':');
    const size_t begin = colon == std::string::npos ? 0 : colon + 1;
    const size_t point = operation.rfind('.');
    const std::string className = operation.substr(begin, point - begin);
    const std::string name = operation.substr(point + 1);

    auto bindOn = [&](const Ref<SceneObject>& object) {
        bool isBound = false;
        if (object)
            object->ForEachPart([&](Component& part) {
                if (isBound || Class::Of(typeid(part)).Name() != className)
                    return;
                if (Operation found = FieldList::FindOperation(part, name))
                {
                    subscribe(part, found);
                    isBound = true;
                }
            });
        return isBound;
    };

    if (colon != std::string::npos)
        return bindOn(FindByPath(start, operation.substr(0, colon)));
    for (Ref<SceneObject> above = start; above; above = above->Parent())
        if (bindOn(above))
            return true;
    return bindOn(root);
}
}
