// Part of every sanitized program: what the system's libraries keep until the end is no leak of ours.

const char* __lsan_default_suppressions(void)
{
    return "leak:libfontconfig\nleak:__argz_add_sep\nleak:libdbus-1\nleak:_dri.so\n";
}

const char* __lsan_default_options(void)
{
    return "print_suppressions=0";
}
