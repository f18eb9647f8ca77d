#pragma once

#include "game/clans/windows/dialogs/ClanDialog.h"

namespace engine
{
class Slider;
class TextField;
}

namespace KV
{
enum class CurrencyType : int;

/// Lets the player give gold and silver to the clan's coffers, each by a slider or a typed number.
class ClanContribution final : public ClanDialog
{
public:
    void UpdateUI();
    // Bound in the template
    void Slider1Change() { OnSliderChange(m_gold); }
    void Slider2Change() { OnSliderChange(m_silver); }
    void OnInputValueChanged1() { OnTextChange(m_gold); }
    void OnInputValueChanged2() { OnTextChange(m_silver); }

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void OnViewActivate() override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void UpdateEventHandler(KELUpdateType type) override;

private:
    enum class Button;

    /// The controls of one currency.
    struct Entry
    {
        CurrencyType currency = {};
        engine::Ref<VNController> money;   // shows the balance
        engine::Ref<VNController> input;
        engine::Ref<engine::TextField> field;
        engine::Ref<engine::Slider> slider;
        engine::Ref<VNController> sliderController;   // has the sound

        void Fields(engine::FieldList& fields);
    };

    int Balance(const Entry& entry) const;
    int Chosen(const Entry& entry) const;
    void Choose(Entry& entry, int amount);
    void OnSliderChange(Entry& entry);
    void OnTextChange(Entry& entry);
    void Contribute();

    engine::Ref<VNController> m_button1;   // confirms
    Entry m_gold;
    Entry m_silver;
};
}
