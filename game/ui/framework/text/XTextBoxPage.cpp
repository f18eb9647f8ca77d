#include "game/ui/framework/text/XTextBoxPage.h"

#include "engine/widgets/Sprite.h"
#include "game/interfaces/ui/NIMBOTools.h"

using namespace engine;

namespace KV
{
XTextBoxPage::XTextBoxPage(std::string id, std::string title, std::string text, Ref<Sprite> titleImage)
    : id(std::move(id)),
      title(std::move(title)),
      titleImage(std::move(titleImage)),
      text(std::move(text))
{
}

XTextBoxPage::XTextBoxPage(std::string id, std::string title, std::string text, const std::string& titleImage)
    : XTextBoxPage(std::move(id), std::move(title), std::move(text),
          titleImage.empty() ? NIMBOTools::EmptySprite() : NIMBOTools::LoadResourceSprite(titleImage))
{
}
}
