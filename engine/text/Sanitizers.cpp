// What the sanitizers must overlook in the libraries, and how. They ask for it by these names; other builds never do.

// Fontconfig holds its lists by offsets instead of pointers, so they look lost.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig.so\n"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

// How much freed memory stays out of use, and how many calls are kept that took and freed it. With the usual 256 MB
// every picture is painted on new pages, which costs a test a third of its time.
extern "C" const char* __asan_default_options() {
    return "quarantine_size_mb=16:thread_local_quarantine_size_kb=64:allocator_release_to_os_interval_ms=-1:"
           "malloc_context_size=12";
}

// Pango looks for fonts on threads of its own, under GLib's locks, which the thread sanitizer cannot see. Nor does
// it see the spin lock under which SDL shares pixel formats between threads that decode, or the C library's own under
// which libzip asks for the time zone. Only the calls that these libraries make themselves are left out: all of our
// code is still watched. Nor does it see how the standard library counts the holders of an exception, so that a thread
// may be the last to let go of one that another has read.
extern "C" const char* __tsan_default_suppressions() {
    return "called_from_lib:libfontconfig.so\n"
           "called_from_lib:libglib-2.0.so\n"
           "called_from_lib:libpango-1.0.so\n"
           "called_from_lib:libpangoft2-1.0.so\n"
           "called_from_lib:libSDL2-2.0.so\n"
           "called_from_lib:libzip.so\n"
           "race:Engine::DescribeException\n"
           "race:std::__exception_ptr::exception_ptr::_M_release\n"
           "race:std::logic_error::~logic_error\n"
           "race:std::runtime_error::~runtime_error\n";
}
