// Linked into every program that is built with sanitizers: leaks count when they are ours, not the drivers'.

extern "C" const char* __lsan_default_suppressions() { return "leak:libLLVM\n"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

// Where the drivers keep the data of their threads is only guessed, now and then wrongly, and then the search crashes.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

// Libraries stay loaded, since a leak is known by the name of its library.
extern "C" int dlclose(void*) noexcept { return 0; }
