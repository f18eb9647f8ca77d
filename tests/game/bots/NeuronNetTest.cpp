/*
 * Compares a small net's outputs after one pass, and the error measures, with fixed numbers.
 */
#include "game/bots/neural/NeuronNet.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

namespace
{
using NeuronNetTest = EngineTest;

TEST_F(NeuronNetTest, TheDemonstrationNetRunsOnePassWhenItStarts)
{
    Start();
    Ref<NeuronNet> net = MakeObject().Add("NeuronNet").As<NeuronNet>();
    Frame();
    const float outputs[] = {1, 0, 0.6106f, 0.6857f, 0.3405f};
    for (int id = 0; id < 5; ++id)
        EXPECT_NEAR(net->GetNeuronById(id)->Output(), outputs[id], 0.0001f) << id;

    INeuron& output = *net->GetNeuronById(4);
    // The squared error is (1 - 0.3405)^2 = 0.435. The delta below is the error times the
    // sigmoid's slope: 0.6595 * 0.3405 * 0.6595 = 0.1481.
    EXPECT_NEAR(MSE().Calculate(1, {output.Output()}), 0.435f, 0.0001f);
    output.CalculateDelta(Sigmoid(), {1.f, output.Output()});
    EXPECT_NEAR(output.Delta(), 0.1481f, 0.0001f);

    Expect("Net already containd neuron with id: 4");
    // The id is taken, so the newcomer is refused and the output neuron stays.
    net->AddNeuron(NeuronFactory::Create(NeuronType::Hidden, 4));
    EXPECT_EQ(net->GetNeuronById(4)->Type(), NeuronType::Output);
}

TEST_F(NeuronNetTest, ErrorMeasures)
{
    const std::vector<float> results = {0.5f, 1.5f};
    // Both results miss 1 by 0.5, so the mean square is 0.25 and its root 0.5.
    EXPECT_FLOAT_EQ(RootMSE().Calculate(1, results), 0.5f);
    EXPECT_FLOAT_EQ(RootArctan().Calculate(1, results), std::atan(0.5f));
    EXPECT_EQ(MSE().Calculate(1, {}), 0);
}
}
