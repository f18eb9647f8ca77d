#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

namespace engine
{
class Sprite;
}

namespace KV
{
// Places are counted from the upper left corner of the text, x to the right and y downwards.

struct XTextBoxImage
{
    std::string tag;   // the sprite's name
    engine::Vec2 position;
};

struct XTextBoxLink
{
    std::string tag;   // the link's id
    engine::Vec2 position;
    engine::Vec2 size;
};

/// A page of a text box. Parsing replaces its markup with the final text and fills in the placements.
class XTextBoxPage final : public engine::Object
{
public:
    XTextBoxPage(std::string id, std::string title, std::string text, engine::Ref<engine::Sprite> titleImage = {},
        std::vector<XTextBoxImage> images = {}, std::vector<XTextBoxLink> links = {});
    /// Loads the title image by name. An empty name gives the blank sprite.
    XTextBoxPage(std::string id, std::string title, std::string text, const std::string& titleImage,
        std::vector<XTextBoxImage> images = {}, std::vector<XTextBoxLink> links = {});

    const std::string id;
    const std::string title;
    const engine::Ref<engine::Sprite> titleImage;
    std::string text;
    std::vector<XTextBoxImage> images;
    std::vector<XTextBoxLink> links;
    std::vector<int> separators;   // distances from the top of the text
};
}
