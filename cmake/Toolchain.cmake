# Language, warnings, sanitizers, and the tools that make a build faster where they are installed.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(OpenGL_GL_PREFERENCE GLVND)

# -fPIC everywhere: libraries end up in shared objects, and all targets can share precompiled headers.
add_compile_options(-Wall -Wextra -fPIC -pthread)
add_link_options(-pthread)

# When it optimises, GCC raises these falsely inside std::string, on something as plain as "/" + name.
if(CMAKE_CXX_COMPILER_ID STREQUAL GNU)
    add_compile_options("$<$<CONFIG:Release>:-Wno-array-bounds;-Wno-restrict;-Wno-stringop-overflow;-Wno-stringop-overread>")
endif()

if(ZELTO_SANITIZE)
    add_compile_options(-fsanitize=address,undefined,float-cast-overflow -fno-sanitize-recover=all
                        -fno-omit-frame-pointer)
    # The instrumented code gives false alarms, also inside the standard library.
    add_compile_options($<$<CXX_COMPILER_ID:GNU>:-Wno-maybe-uninitialized>)
    add_compile_definitions(_GLIBCXX_ASSERTIONS)
    add_link_options(-fsanitize=address,undefined)
    add_library(foreign_leaks OBJECT ${CMAKE_CURRENT_LIST_DIR}/ForeignLeaks.c)
    link_libraries("$<$<STREQUAL:$<TARGET_PROPERTY:TYPE>,EXECUTABLE>:$<TARGET_OBJECTS:foreign_leaks>>")
endif()

find_program(CCACHE ccache)
if(CCACHE)
    set(launcher env CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_INODECACHE=1
                 CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
    set(CMAKE_C_COMPILER_LAUNCHER ${launcher})
    set(CMAKE_CXX_COMPILER_LAUNCHER ${launcher})
    add_compile_options($<$<COMPILE_LANG_AND_ID:CXX,GNU>:-fpch-preprocess>)
endif()

# Not mold: version 1.10 now and then writes a program that cannot be loaded, when it has thread-local data.
include(CheckLinkerFlag)
check_linker_flag(CXX -fuse-ld=lld HAVE_LLD)
if(HAVE_LLD)
    add_link_options(-fuse-ld=lld)
endif()
