/*
 * Frames the aimed target by projecting its bounds onto the canvas. CameraPointChangedAction
 * drives UpdateLockedTarget, which shows or hides the frame, fits it to the target, resizes the
 * corner images and tints them from m_sight. The sight comes from the current unit at the start
 * and from SetAimer events later.
 */
#include "game/ui/battle/markers/ItemBattleTargetLock.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/battle/BattleDataContainer.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/ISight.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemBattleTargetLock)

void ItemBattleTargetLock::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("targetRectTransform", m_targetRectTransform)("corners", m_corners)("cornersSize", m_cornersSize);
}

void ItemBattleTargetLock::OnStart()
{
    EnableEvents(true);
    // Without a unit m_sight stays empty until a SetAimer event brings one, and the corners keep
    // their tint till then.
    if (Ref<IUnitBehaviour> unit = m_battleController->CurrentUnit())
        m_sight = unit->Aimer();
}

void ItemBattleTargetLock::Init()
{
    m_battleDataContainer->CameraPointChangedAction.Add(Bind<&ItemBattleTargetLock::UpdateLockedTarget>(this));
    m_targetRectTransform->SetActive(false);
}

void ItemBattleTargetLock::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::SetAimer)
        m_sight = param.Get<ISight>();
}

void ItemBattleTargetLock::UpdateLockedTarget()
{
    Ref<IUnitBehaviour> target = m_battleDataContainer->Target();
    // A target that has no transform counts as no target.
    const bool isLocked = target && target->Transform();
    m_targetRectTransform->SetActive(isLocked);
    if (isLocked)
    {
        const Rectangle area = GetScreenRect(target->GetEntireAimBounds());
        LayoutRect& frame = LayoutRect::Of(*m_targetRectTransform);
        frame.SetAnchoredPosition(area.Min());
        frame.SetSizeDelta(area.Size());

        const float before = m_cornersSize.Current();
        // At half the shorter side two corners meet without overlapping: an area of 120 by 50
        // gives 25, which is then held within the limits of m_cornersSize.
        m_cornersSize.SetCurrent(std::min(area.width, area.height) / 2);
        m_cornersSize.Clamp();
        // Compared after clamping, so a target that stays beyond a limit causes no resizing. The
        // images therefore have to start at the size m_cornersSize starts with.
        if (m_cornersSize.Current() != before)
            SetCornersSize(m_cornersSize.Whole());
    }
    if (m_sight && !m_maindata->BattleEnded())
        for (const Ref<Image>& corner : m_corners)
            corner->SetTint(m_sight->ColorSight());
}

Rectangle ItemBattleTargetLock::GetScreenRect(const Bounds& bounds) const
{
    constexpr float far = std::numeric_limits<float>::infinity();
    Vec2 least{far, far}, most{-far, -far};
    // Perspective can make any of the eight corners the outermost, so all are projected. Points
    // spanning x 100 to 180 and y 50 to 90 give {100, 50, 80, 40}.
    for (float x : {bounds.Min.x, bounds.Max.x})
        for (float y : {bounds.Min.y, bounds.Max.y})
            for (float z : {bounds.Min.z, bounds.Max.z})
            {
                const Vec2 corner = m_ui->WorldToCanvasPoint({x, y, z}, *m_mainCamera);
                least = {std::min(least.x, corner.x), std::min(least.y, corner.y)};
                most = {std::max(most.x, corner.x), std::max(most.y, corner.y)};
            }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

void ItemBattleTargetLock::SetCornersSize(int size)
{
    for (const Ref<Image>& corner : m_corners)
        corner->Rect().SetSizeDelta({float(size), float(size)});
}
}
