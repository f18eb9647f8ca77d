/*
 * Checks that a request with a local transfer is answered inside the client, with no server
 * running. The transfer for BuyUnit comes from a resource file, DataHandler receives the
 * DataRequest, and a listener collects the DataResponse.
 */
#include "engine/scene/inject/Binder.h"
#include "game/core/bus/Message.h"
#include "game/data/link/DataHandler.h"
#include "game/interfaces/data/DataType.h"
#include "tests/game/data/LinkTest.h"

using namespace engine;
using namespace KV;

namespace
{
class LocalDataTransferTest : public LinkTest
{
protected:
    // The file is written in the constructor because GoogleTest runs it before SetUp, so the
    // resource is there when the fixture starts.
    LocalDataTransferTest()
    {
        Write("resources/Entities/DataTransfers/LocalTransfers.assets.json",
            R"({ "BuyUnit": { "LocalDataTransfer": { "dataKey": "BuyUnit" } } })");
    }
    void Install(Binder& bind) override
    {
        bind.Contract<IServerList>().FromInstance(servers);
        bind.Contract<IDataHandler>().To<DataHandler>().AtOnce();
    }

    Ref<FakeServerList> servers = New<FakeServerList>();
};
}

TEST_F(LocalDataTransferTest, ARequestSucceedsWithoutAServer)
{
    using Numbers = OrderedMap<std::string, int>;
    Ref<IDataHandler> handler = Services::Project().Get<IDataHandler>();
    Ref<FakeListener> listener = New<FakeListener>();
    // Subscribes before the request, since a listener hears only what is sent after it joined.
    handler->AddSubscriber(listener);
    Frame();

    Expect("Local Send!");
    Tell(*handler, Message::DataRequest, {DataType::Server, DataKey::BuyUnit, Numbers{{"unitId", 6}}});
    Frame();
    const Params response = listener->Last(Message::DataResponse);
    EXPECT_EQ(PickByValue<DataKey>(response), DataKey::BuyUnit);
    EXPECT_TRUE(PickByValue<bool>(response));
    // The local answer carries the request's own numbers back.
    EXPECT_EQ(PickByValue<Numbers>(response).Get("unitId"), 6);
}
