/*
 * Checks that a message carries only what its enum entry declares, and that receivers read those
 * values by type and number or by parameter name. The sample Signal declares its forms with
 * CARRIES: square brackets enclose optional parameters, and a second CARRIES adds an alternative
 * form. A Delivery object compares a value list with these forms when it is made, and while it
 * lives, PickByValue also reports reads that no form allows.
 */
#include "game/core/bus/Contract.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELParams.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

namespace
{
enum class Paint
{
    Red
};

// clang-format off
ENGINE_ENUM(Signal,
    Nothing = 0 CARRIES(),
    Hit = 1 CARRIES(IShown victim, int damage, int attacker, [bool isRam]),
    Mark = 2 CARRIES(string text) CARRIES(Paint, ...),
    List = 3 CARRIES([vector<Ref<IShown>> all, float seconds]),
    Crash = 4 CARRIES(Message::CruiseControleStateChanged),
    Unused = 5,
    Show = 6 CARRIES(string name, [bool isLit, bool isNew]))
// clang-format on

struct IShown
{
    virtual ~IShown() = default;
};
// The forms ask for an IShown, so passing a Car shows that a derived object fits. As the base is
// virtual, a static_cast from IShown to Car won't compile.
struct Car final : Object, virtual IShown
{
};

using ContractTest = EngineTest;
}

TEST_F(ContractTest, AMessageIsSentInOneOfItsForms)
{
    Start();
    const Ref<Car> car = New<Car>();
    // In the third row the ints 10 and 2 still fill damage and attacker in that order, while the
    // bool fills the optional isRam. Mark takes either one string or a Paint followed by anything,
    // and List may come without its whole bracket.
    const std::pair<Signal, ValueList> rightOnes[] = {
        {Signal::Nothing, {}},
        {Signal::Hit, {car, 10, 2}},
        {Signal::Hit, {10, true, car, 2}},   // the order counts only within a type
        {Signal::Mark, {"here"}},
        {Signal::Mark, {Paint::Red, 1, 2, car}},
        {Signal::List, {}},
        {Signal::List, {std::vector<Ref<IShown>>{car}, 1.5f}},
        {Signal::Crash, {true}},
    };
    for (const auto& [signal, values] : rightOnes)
        Contract::Delivery check(signal, values);

    // Each row breaks one rule: a surplus value, a lacking attacker, a null reference, a type no
    // form has, or an int where a bool is due. Unused has no CARRIES at all, so even an empty list
    // is refused, unlike Nothing, whose CARRIES() is an empty form.
    const std::tuple<Signal, ValueList, const char*> wrongOnes[] = {
        {Signal::Nothing, {1}, "Signal::Nothing(int)"},
        {Signal::Hit, {car, 10}, "Signal::Hit(Car, int)"},
        {Signal::Hit, {Ref<Car>(), 10, 2}, "Signal::Hit(nothing, int, int)"},
        {Signal::Hit, {car, 10, 2, 3}, "Signal::Hit(Car, int, int, int)"},
        {Signal::Mark, {car}, "Signal::Mark(Car)"},
        {Signal::Crash, {1}, "Signal::Crash(int)"},
        {Signal::Unused, {}, "Signal::Unused()"},
    };
    for (const auto& [signal, values, named] : wrongOnes)
    {
        Expect(std::string(named) + " is none of the forms");
        Contract::Delivery check(signal, values);
    }
}

TEST_F(ContractTest, AReceiverAsksOnlyForWhatAFormHas)
{
    Start();
    const ValueList hit{New<Car>(), 10, 2};
    {
        Contract::Delivery check(Signal::Hit, hit);
        EXPECT_FALSE(PickByValue<bool>(hit)) << "optional";
        // Numbers count from zero within a type: damage is int 0 and attacker is int 1, so int 2
        // can't exist in this form.
        Expect("Signal::Hit never carries int number 2");
        EXPECT_EQ(PickByValue<int>(hit, 2), 0);
        Expect("Signal::Hit never carries string number 0");
        EXPECT_EQ(PickByValue<std::string>(hit), "");
        EXPECT_EQ(PickByValue<std::string>(hit), "") << "each mistake is logged once";
    }
    // The Delivery ended with the block above, so a read of a type the form lacks gives the
    // default and logs nothing.
    EXPECT_EQ(PickByValue<float>(hit), 0) << "later it is a plain list";
}

TEST_F(ContractTest, AParameterIsReadByItsName)
{
    // The first int is damage and the second attacker, wherever the car stands between them.
    const ValueList hit{7, New<Car>(), 10};
    EXPECT_EQ((PickByName<Signal::Hit, int>(hit, "damage")), 7);
    EXPECT_EQ((PickByName<Signal::Hit, int>(hit, "attacker")), 10);
    const Ref<KELParams> bag = KELParams::New({"name", true, false});
    EXPECT_FALSE((PickByName<Signal::Show, bool>(*bag, "isNew")));

    // Found in another vocabulary, and behind a member whose name begins alike
    const ValueList left{"Ann", 1, 5, false};
    // playerId is the second int of the message, so the result must be 5 and not 1.
    EXPECT_EQ((PickByName<Message::Disconnected, int>(left, "playerId")), 5);
    EXPECT_EQ((PickByName<KELEvent::PlayerDisconnected, int>(left, "playerId")), 5);
}
