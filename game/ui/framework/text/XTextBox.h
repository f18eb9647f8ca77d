#pragma once

#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/text/XTextBoxCommand.h"
#include "game/ui/framework/text/XTextBoxPage.h"

namespace engine
{
class Text;
}

namespace KV
{
/// Pages of text with pictures, links and lines across. A click on a link raises KELEvent::TextBoxLink; whoever shows
/// the box knows where it leads.
class XTextBox : public VNController
{
public:
    /// The text is a key, or the text itself. Earlier pages are no way back any more.
    void SetPage(const std::string& id, const std::string& title, const std::string& text);
    void SetPage(const std::string& id);   // one that was shown before, or an empty one
    void NewPage(const engine::Ref<XTextBoxPage>& page);   // Back returns from it
    void Clear();

    /// A command for the text of a page.
    static std::string GetCommand(
        const std::string& image, const std::string& text, const std::string& link, bool textToUpper = false);
    /// For Setup, with "ManualRect": where the box lies. `offset` is the place and the size along an axis, or from both
    /// sides where the anchors differ.
    static engine::Ref<KELParams> GetParams(
        engine::Vec2 pivot, engine::Vec2 anchorX, engine::Vec2 anchorY, engine::Vec2 offsetX, engine::Vec2 offsetY);

    void OnAwake() override;
    void OnSetup(KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void Fields(engine::FieldList& fields) override;

protected:
    virtual void OnPageChanged(const std::string& id) {}
    virtual void AfterPageChanged(const std::string& id, int textHeight) {}
    virtual void OnTextChanged(int textHeight) {}
    virtual void OnTitleChanged() {}

    void Back();

private:
    // Layout of a page. In the text that is measured each command begins with a marker.
    struct Line;
    void ParsePage(XTextBoxPage& page);
    std::string WithMarkup(std::string text) const;
    void Decorate(XTextBoxCommand& command) const;
    bool PlaceCommands(std::string& text, std::vector<XTextBoxCommand>& commands, XTextBoxPage& page) const;
    bool PlaceImage(const Line& line, const XTextBoxCommand& command, XTextBoxPage& page) const;
    void PlaceLink(const Line& line, const XTextBoxCommand& command, XTextBoxPage& page) const;
    const std::string& SpacesInImage();
    int Width(const std::string& text) const;   // in one line, without tags

    // What is shown
    void Show(const engine::Ref<XTextBoxPage>& page, bool addToStack);
    void ClearContent();
    void CreateImages();
    void CreateLinks();
    void CreateSeparators();

    // Set-up
    void PlaceManually(const KELParams& param);
    float PlaceTitle(const KELParams& param, bool followsText);
    static engine::Ref<engine::SceneObject> AddLayer(
        engine::SceneObject& label, const std::string& name, float anchorRight);
    void MeasureLikeLabel();

    int TextSize() const;
    int TextHeight() const;

    engine::Ref<engine::LayoutRect> m_main;   // holds the content
    engine::Ref<engine::Template> m_linkTemplate;   // none: the common item
    engine::Ref<engine::Template> m_separatorTemplate;
    engine::Ref<engine::Text> m_textLabel;
    engine::Ref<engine::Text> m_titleLabel;   // may be missing
    engine::Vec2 m_baseOffset{20, 10};   // margins
    std::optional<engine::Colour> m_numbersColor;   // none: as the rest of the text
    std::optional<engine::Colour> m_linksColor;
    std::optional<engine::Colour> m_quotesColor;   // of words in quotes
    std::optional<engine::Colour> m_imagesColor;
    bool m_useLinksItalic = false;
    bool m_useSeparators = false;   // in place of empty lines
    int m_linkOversize = 0;   // added to the height that can be clicked
    float m_delayBeforeChangingTitle = 0;   // seconds
    float m_delayBeforeChangingText = 0;

    engine::Ref<engine::Text> m_testLabel;   // is never seen: texts are measured on it
    engine::Ref<engine::SceneObject> m_imagesParent;
    engine::Ref<engine::SceneObject> m_linksParent;
    engine::Ref<engine::SceneObject> m_separatorsParent;
    std::vector<engine::Ref<KELController>> m_linksConts;   // links and separators
    std::string m_spacesInImage;   // room for one, measured once
    engine::Ref<XTextBoxPage> m_currentPage;
    std::vector<std::string> m_stack;   // pages that lead here, the present one last
    engine::OrderedMap<std::string, engine::Ref<XTextBoxPage>> m_pages;
};
}
