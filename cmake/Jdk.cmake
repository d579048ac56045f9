# Looks for a JDK, and sets ZELTO_HAS_JDK. Headers, javac and java all come from one: that of JAVA_HOME, else
# Debian's default, else the one on the PATH. With -DZELTO_REQUIRE_JDK=ON, this one run fails without a JDK.

find_program(javac javac HINTS $ENV{JAVA_HOME}/bin /usr/lib/jvm/default-java/bin NO_CACHE)
if(javac)
    file(REAL_PATH ${javac} javac)
    cmake_path(GET javac PARENT_PATH JAVA_HOME)
    cmake_path(GET JAVA_HOME PARENT_PATH JAVA_HOME)

    # What an earlier run found may belong to another JDK.
    foreach(found Java_JAVA_EXECUTABLE Java_JAVAC_EXECUTABLE Java_JAR_EXECUTABLE JAVA_INCLUDE_PATH JAVA_INCLUDE_PATH2)
        unset(${found} CACHE)
    endforeach()
    find_package(Java 17 QUIET COMPONENTS Development)
    # Without components FindJNI demands AWT, which a headless JDK lacks.
    find_package(JNI QUIET OPTIONAL_COMPONENTS JVM)
endif()

set(required ${ZELTO_REQUIRE_JDK})
unset(ZELTO_REQUIRE_JDK CACHE)
if(Java_FOUND AND JNI_FOUND)
    set(ZELTO_HAS_JDK ON)
    set(CMAKE_JAVA_COMPILE_FLAGS --release 17 -encoding UTF-8 -Xlint:all,-path)
    include(UseJava)
elseif(required)
    message(FATAL_ERROR "Vextral2's Java binding needs a JDK 17 or later: install default-jdk-headless, or set JAVA_HOME.")
endif()
