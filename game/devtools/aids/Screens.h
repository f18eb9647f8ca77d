#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// Takes a picture of one model after the other, each when Space is released. After the last model it does nothing.
class Screens final : public engine::Component
{
public:
    /// Lists and logs the clips of the object's ClipPlayer.
    void TestAllAnims();
    const std::string& Model() const { return m_model; }
    const std::vector<std::string>& Animations() const { return m_animations; }

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepFrame() override;

private:
    engine::Routine TakeAndShowNext();

    bool m_transparencyCapture = false;
    int m_width = 512;
    int m_height = 768;
    std::vector<engine::Ref<engine::SceneObject>> m_models;
    int m_quality = 1;
    int m_nowModel = 0;
    std::string m_model = "New Model";   // the object's name, once it has started
    std::vector<std::string> m_animations;
};
}
