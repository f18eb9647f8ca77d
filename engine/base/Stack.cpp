#include "engine/base/Stack.h"

#include <pthread.h>
#include <stdexcept>

namespace engine
{
namespace
{
const char* MiddleOfStack()
{
    pthread_attr_t thread;
    void* end = nullptr;
    size_t size = 0;
    if (pthread_getattr_np(pthread_self(), &thread) == 0)
    {
        pthread_attr_getstack(&thread, &end, &size);
        pthread_attr_destroy(&thread);
    }
    return static_cast<const char*>(end) + size / 2;   // it grows downwards
}
}

void CheckStack()
{
    thread_local const char* const middle = MiddleOfStack();
    if (static_cast<const char*>(__builtin_frame_address(0)) < middle)
        throw std::runtime_error("functions call each other without end");
}
}
