#pragma once

#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/text/XTextBoxLayout.h"

namespace KV
{
/// Shows pages of text with inline images, links and separators. A click on a link raises KELEvent::TextBoxLink, and
/// the hosting window decides what it opens.
class XTextBox : public VNController
{
public:
    /// Shows a page and starts a new history. The text may be a text key.
    void SetPage(const std::string& id, const std::string& title, const std::string& text);
    void SetPage(const std::string& id);   // shows a stored page, or an empty one for an unknown id
    void NewPage(const engine::Ref<XTextBoxPage>& page);   // shows it and adds it to the history
    void Clear();

    /// Builds an image or link command for a page's text.
    static std::string GetCommand(
        const std::string& image, const std::string& text, const std::string& link, bool textToUpper = false);
    /// Builds the Setup parameters that place the box; the caller adds "ManualRect". An offset is the position and size
    /// along its axis, or the two insets if the anchors differ.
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
    // Showing a page
    void Show(const engine::Ref<XTextBoxPage>& page, bool addToStack);
    void ClearContent();
    void CreateImages();
    void CreateLinks();
    void CreateSeparators();

    // Set-up
    void PlaceManually(const KELParams& param);
    float PlaceTitle(const KELParams& param, bool followsText);
    void SizeTitle(float textSize, bool hasImage);
    void SizeImage(float side);
    void PlaceTextBelowTitle(bool isIndented, bool followsText);
    void PlaceTextBesideImage(bool hasImage, bool followsText);
    static engine::Ref<engine::SceneObject> AddLayer(
        engine::SceneObject& label, const std::string& name, float anchorRight);
    void MakeTestLabel();
    void MeasureLikeLabel();

    int TextHeight() const;

    engine::Ref<engine::LayoutRect> m_main;   // holds the content
    engine::Ref<engine::Template> m_linkTemplate;   // none: KELItem::Link
    engine::Ref<engine::Template> m_separatorTemplate;
    engine::Ref<engine::Text> m_textLabel;
    engine::Ref<engine::Text> m_titleLabel;   // may be missing
    engine::Vec2 m_baseOffset{20, 10};   // margins
    std::optional<engine::Colour> m_numbersColor;   // none: not coloured
    std::optional<engine::Colour> m_imagesColor;
    float m_delayBeforeChangingTitle = 0;   // seconds
    float m_delayBeforeChangingText = 0;

    XTextBoxLayout m_layout;
    engine::Ref<engine::Text> m_testLabel;   // the invisible label that measures texts
    engine::Ref<engine::SceneObject> m_imagesParent;
    engine::Ref<engine::SceneObject> m_linksParent;
    engine::Ref<engine::SceneObject> m_separatorsParent;
    std::vector<engine::Ref<KELController>> m_linksConts;   // links and separators
    engine::Ref<XTextBoxPage> m_currentPage;
    std::vector<std::string> m_stack;   // the history of page ids; the current one is last
    engine::OrderedMap<std::string, engine::Ref<XTextBoxPage>> m_pages;
};
}
