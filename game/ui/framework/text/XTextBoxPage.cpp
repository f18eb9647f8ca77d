/*
 * Builds pages and logs what they were given. The constructor that takes a sprite name resolves it
 * and delegates to the one that takes a sprite, so either way a page is logged once. Separators
 * can't be passed in; they start empty until the page is parsed.
 */
#include "game/ui/framework/text/XTextBoxPage.h"

#include "engine/widgets/Sprite.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"

using namespace engine;

namespace KV
{
namespace
{
template<class Placed> std::string TagsOf(const std::vector<Placed>& list)
{
    ValueList tags;
    for (const Placed& placed : list)
        tags.push_back(placed.tag);
    return tags.empty() ? "NULL" : KELTools::ToStringF(tags);
}
}

XTextBoxPage::XTextBoxPage(std::string id, std::string title, std::string text, Ref<Sprite> titleImage,
    std::vector<XTextBoxImage> images, std::vector<XTextBoxLink> links)
    : id(std::move(id)),
      title(std::move(title)),
      titleImage(std::move(titleImage)),
      text(std::move(text)),
      images(std::move(images)),
      links(std::move(links))
{
    // The parameters hide the members of the same name and have been moved from, so this-> is
    // needed to log the stored values.
    KELDebug::Log(KELDebug::Source::Temp, "[TBPage '{0}': {1}\n{2}\n{3}\n{4}\n{5}]", this->id, this->title, this->text,
        this->titleImage, TagsOf(this->images), TagsOf(this->links));
}

XTextBoxPage::XTextBoxPage(std::string id, std::string title, std::string text, const std::string& titleImage,
    std::vector<XTextBoxImage> images, std::vector<XTextBoxLink> links)
    : XTextBoxPage(std::move(id), std::move(title), std::move(text),
          titleImage.empty() ? NIMBOTools::EmptySprite() : NIMBOTools::LoadResourceSprite(titleImage),
          std::move(images), std::move(links))
{
}
}
