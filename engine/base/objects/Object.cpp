/*
 * Tracks the references to an object in a Life block, which is made when first needed and freed
 * once the object, its Refs and its Weaks are all gone. The last Ref deletes a record; an owned
 * object is left to its owner. The counts in the block are not atomic, unlike the serial counters.
 */
#include "engine/base/objects/Object.h"

#include "engine/base/objects/LiveObjects.h"
#include "engine/base/objects/TypeName.h"

#include <atomic>
#include <stdexcept>

namespace engine
{
namespace
{
std::atomic<uint64_t> lastSerial = 0;   // atomic: any thread may create objects
std::atomic<uint64_t> endedObjects = 0;

void FreeWhenUnused(detail::Life& life)
{
    if (!life.object && life.holders == 0 && life.watchers == 0)
        delete &life;
}
}

thread_local constinit detail::Way detail::ways[std::size(detail::ways)] = {};

int64_t LiveObjects() { return int64_t(lastSerial - endedObjects); }

Object::Object() : m_serial(lastSerial.fetch_add(1, std::memory_order_relaxed) + 1) {}

// A copy gets its own serial and no Life, so references to the source don't follow it.
Object::Object(const Object&) : Object() {}

Object::~Object()
{
    endedObjects.fetch_add(1, std::memory_order_relaxed);
    if (!m_life)
        return;
    m_life->object = nullptr;
    detail::Unwatch(*m_life);
}

// The block outlives this call even without references, because the object's own watcher count is
// given up only in its destructor.
void Forget(Object& object) { detail::LifeOf(object).object = nullptr; }

Owned<Object> TakeOver(Object& record)
{
    detail::LifeOf(record).isRecord = false;
    return Owned<Object>(&record);
}

namespace detail
{
Life& LifeOf(Object& object)
{
    if (!object.m_life)
        object.m_life = new Life{&object};
    return *object.m_life;
}

Life& LifeOf(Object* object, const char* signature)
{
    if (!object)
        throw std::logic_error(std::string(TypeIn(signature)) + " is no engine object");
    return LifeOf(*object);
}

void Release(Life& life)
{
    if (--life.holders > 0)
        return;
    if (life.isRecord && life.object)
    {
        life.isRecord = false;   // a temporary Ref in the destructor must not delete it again
        delete life.object;
        // The destructor has called Unwatch, which may have freed life, so it must not be touched
        // from here on.
        return;
    }
    FreeWhenUnused(life);
}

void Unwatch(Life& life)
{
    --life.watchers;
    FreeWhenUnused(life);
}

void MakeRecord(Object& object) { LifeOf(object).isRecord = true; }

void ThrowNone(const char* signature) { throw std::logic_error("there is no " + std::string(TypeIn(signature))); }
}
}
