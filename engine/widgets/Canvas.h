#pragma once

#include "engine/widgets/RectPart.h"

namespace engine
{
/// The root of an interface. It always fills the screen; its units begin in the lower left corner and follow the
/// screen's size, so that the interface looks the same on every one.
class Canvas final : public RectPart
{
public:
    Vec2 ReferenceResolution() const { return m_reference; }
    void SetReferenceResolution(Vec2 size);
    /// 0: the reference width fills the screen's; 1: the same for the height.
    float Match() const { return m_match; }
    void SetMatch(float match);

    float UnitsPerPixel() const;
    Vec2 Size() const;   // in units

    /// Runs the pending layout now. It also runs once a frame by itself.
    void UpdateNow();
    /// The same for every canvas.
    static void UpdateAll();
    /// Those that are live, in the order in which they are drawn.
    static const std::vector<Canvas*>& All();

    void Fields(FieldList& fields) override;
    void Inject(Services& services) override;
    void StepActivate() override;
    void StepDeactivate() override;

private:
    void Fit();

    Vec2 m_reference{1920, 1080};
    float m_match = 0;
    int m_order = 0;   // sorting order: higher is in front; of equal ones, the later
    bool m_coversScene = false;   // it hides the whole scene, which is then not drawn
    bool m_isUpdating = false;
};
}
