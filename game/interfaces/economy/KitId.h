#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// Marks a part of a vehicle model that belongs to a kit. Id 0 is the stock part, which shows without a kit.
class KitId : public engine::Component
{
public:
    int id = 0;

    void Fields(engine::FieldList& fields) override;
};

class StickerKit final : public KitId
{
public:
    std::string regexPattern = R"(_(\d+)$)";   // where an object's name holds the id, for authoring tools

    void Fields(engine::FieldList& fields) override;
};

class VisualModuleKit final : public KitId
{
};

class WheelKit final : public KitId
{
};
}
