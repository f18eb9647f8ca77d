// pack-bundles CONTENT/bundles OUTPUT: makes the archives that clients download.
#include "engine/bundles/BundlePacker.h"

#include <cstdio>

// Turns the outcome of PackBundles into an exit code: 0 when it returns, 1 when it throws, 2 for a
// wrong number of arguments.
int main(int argc, char** argv)
{
    if (argc != 3)
    {
        std::fprintf(stderr, "usage: pack-bundles CONTENT/bundles OUTPUT\n");
        return 2;
    }
    try
    {
        engine::PackBundles(argv[1], argv[2]);
        return 0;
    }
    catch (const std::exception& error)
    {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
