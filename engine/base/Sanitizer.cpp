/// Read by the address sanitizer at start. Graphics and sound drivers never free some of their memory.
extern "C" const char* __asan_default_options() { return "detect_leaks=0"; }
