/*
 * Keeps a vehicle part's list of levels and its place in it, and times the step to the next one.
 * The place is held twice, as a number for the windows and as a reference to the level's data, so
 * a change must keep both in agreement. SetRemainTime supplies the finishing time for the
 * countdown, and Boost goes through EndUpgrade instead of waiting for it.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Routine.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/data/modules/IUIModule.h"
#include "game/interfaces/data/modules/ModuleLevel.h"

namespace KV
{
class ILogger;
class IMainData;
class IRoutineManager;
class IUnitHangar;

/// A module of one vehicle. An upgrade counts down on the game clock; a paid boost finishes it at once.
class VehicleModule final : public engine::Object, public virtual IUIModule
{
public:
    VehicleModule();
    explicit VehicleModule(ModuleType type);

    ModuleType Type() const override { return m_type; }
    engine::Ref<CurrencyValue> CurrentPrice() const override;
    engine::Ref<Clamper> CurrentLevel() const override { return m_currentLevelValue; }
    engine::Ref<Clamper> ProgressTime() const override;
    bool IsMaxUpgrade() const override;
    int LevelsAmount() const override { return int(m_levels.size()); }
    std::vector<engine::Ref<IUIParameter>> UIParameters() const override;
    float Discount() const override { return m_discount; }
    // The same for all modules, so tell them apart by Type.
    int ID() const override { return -1; }
    std::string Name() const override;
    engine::Ref<engine::Sprite> Sprite() const override;
    KV::Status Status() const override;

    bool InProgress() const { return m_inProgress; }
    std::vector<engine::Ref<ModuleLevel>>& Levels() { return m_levels; }
    const std::vector<engine::Ref<ModuleLevel>>& Levels() const { return m_levels; }
    engine::Ref<ModuleLevel> CurLvl();
    engine::Ref<ModuleLevel> PrevLvl() const;   // null at the first level
    engine::Ref<ModuleLevel> NextLevel() const;   // wraps to the first level after the last

    void Init(int ownerID);
    void SetLevel(int level);
    void LevelUp();
    void Apply(Settings& target, bool levelUp);
    // Level gains are totals, so the old one has to go: with gains of 10 and then 15, adding both
    // would give 25 instead of 15.
    void RemovePrevLevelChanges(Settings& target);

    void SetProgress(bool inProgress);
    // Takes the moment of completion, not a duration: at clock time 1000, a value of 1060 leaves
    // 60 seconds.
    void SetRemainTime(double readyTime, IUnitHangar& vehicle);   // game clock seconds; a past time starts nothing
    void EndUpgrade(bool boosted);
    void Boost() { EndUpgrade(true); }
    void StopProgressRoutine();
    void SetDiscount(float discount) { m_discount = discount; }

    engine::Ref<Clamper> GetDelta(Setting parameter) const;   // the change that the next level brings
    std::vector<engine::Ref<IUIParameter>> GetDamage(IUnitHangar& vehicle, bool negativeDelta) const;

private:
    engine::Routine CountDown();

    std::string m_name;   // for error lines
    ModuleType m_type;
    std::vector<engine::Ref<ModuleLevel>> m_levels;
    // Counts from 0, while VehicleUpgrades counts from 1, so level 3 there is 2 here.
    engine::Ref<Clamper> m_currentLevelValue = engine::New<Clamper>(0.f, -1.f, 10.f);
    engine::Ref<ModuleLevel> m_currentLevel;
    bool m_inProgress = false;
    Clamper m_upgradeTimer;
    double m_readyTime = 0;
    engine::Run m_timer;
    float m_discount = 0;
    int m_ownerUnitID = 0;

    engine::Injected<IMainData> m_mainData;
    engine::Injected<IRoutineManager> m_routineManager;
    engine::Injected<ILogger> m_logger{"vehicles"};
};
}
