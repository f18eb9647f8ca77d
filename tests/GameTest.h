#pragma once

#include "game/core/bus/SenderBase.h"
#include "tests/EngineTest.h"

/// The game without a window, with its log channels and the services that the test names. Error lines that the test
/// does not expect fail it.
class GameTest : public EngineTest
{
protected:
    /// Starts the program. A test that has to write files first does so in its own SetUp.
    void SetUp() override;

    /// A stand-in that serves all its interfaces. For members: `Ref<FakeProfile> profile = Fake<FakeProfile>();`
    template<class T> engine::Ref<T> Fake()
    {
        engine::Ref<T> fake = engine::New<T>();
        m_fakes.push_back(fake);
        return fake;
    }
    /// What a test binds besides.
    virtual void Install(engine::Binder& bind) {}

    /// A component on an object of its own, with its collaborators.
    template<class T> T& Make(const std::string& name = "") { return engine::MakeObject(name).Add<T>(); }

    std::string scene;   // the first one, for a test that uses the game's own content
    bool isDevelopment = false;

private:
    std::vector<engine::Ref<engine::Object>> m_fakes;
};
