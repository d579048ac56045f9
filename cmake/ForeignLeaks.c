// Part of every sanitized program: what the system's libraries keep until the end is no leak of ours.

const char* __lsan_default_suppressions(void)
{
    return "leak:libfontconfig\nleak:__argz_add_sep\nleak:libdbus-1\nleak:_dri.so\nleak:libgallium\n"
           "leak:libGLX_mesa\nleak:QGenericUnixServices\n";
}

const char* __lsan_default_options(void)
{
    return "print_suppressions=0";
}

// GCC 12 guesses the bounds of a library's thread-local data, and now and then crashes on them in the leak check.
const char* __asan_default_options(void)
{
    return "intercept_tls_get_addr=0";
}
