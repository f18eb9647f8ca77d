/*
 * Gives the catalogue tests a started engine and a Build that makes a UnitsDB from JSON, with one
 * logger for all builds; a refused source throws out of it.
 */
#pragma once

#include "game/core/log/LoggerHost.h"
#include "game/interfaces/data/UnitsDB.h"
#include "tests/EngineTest.h"
#include "tests/game/data/ServerOptions.h"

/// Builds catalogues from texts and from the game server's own file.
class CatalogueTest : public EngineTest
{
protected:
    void SetUp() override { Start(); }

    engine::Ref<KV::UnitsDB::UnitsDB> Build(const engine::Json& source)
    {
        return engine::New<KV::UnitsDB::UnitsDB>(source, logger);
    }

    engine::Ref<KV::ILogger> logger =
        engine::New<KV::Logger::Host::LoggerHost>(engine::New<KV::Logger::ChannelOptions>("gameData"));
};
