/// Read by the address sanitizer at start, in development builds. Leaks are not reported, since graphics and sound
/// drivers never free some of their memory. The smaller quarantine and fill make the tests a fifth faster, and keeping
/// freed memory another tenth.
extern "C" const char* __asan_default_options()
{
    return "detect_leaks=0:quarantine_size_mb=32:max_malloc_fill_size=256:allocator_release_to_os_interval_ms=-1";
}

/// Read by jemalloc at start, in the release. With huge pages the game reaches the hangar 0.4 s earlier. They cost some
/// memory, of which a single arena needs the least.
extern "C" [[gnu::used]] const char* malloc_conf = "thp:always,narenas:1";
