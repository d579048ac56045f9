# The few functions that the CMakeLists.txt of modules, tests and benchmarks are made of.

set(ZELTO_INSTALL_PROGRAMS lib/zelto)
set(ZELTO_INSTALL_DATA share/zelto)

# Installs a page of docs/ into a folder below share/doc. Its links to headers and to Vextral2's examples lead to where
# those are installed; what else it names of the source is no link there.
function(zelto_install_guide page folder)
    set(source ${PROJECT_SOURCE_DIR}/docs/${page})
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${source})
    file(RELATIVE_PATH headers ${CMAKE_INSTALL_FULL_DATAROOTDIR}/doc/${folder} ${CMAKE_INSTALL_FULL_INCLUDEDIR})
    file(READ ${source} text)
    string(REGEX REPLACE "\\(\\.\\./src/[^)]*/([^/)]*\\.h)\\)" "(${headers}/\\1)" text "${text}")
    string(REGEX REPLACE "\\(\\.\\./src/[^)]*example/([^/)]*)\\)" "(\\1)" text "${text}")
    string(REGEX REPLACE "\\[([^]]*)\\]\\(\\.\\./(src|bench)/[^)]*\\)" "\\1" text "${text}")
    file(CONFIGURE OUTPUT ${CMAKE_CURRENT_BINARY_DIR}/${page} CONTENT "${text}" @ONLY)
    install(FILES ${CMAKE_CURRENT_BINARY_DIR}/${page} DESTINATION ${CMAKE_INSTALL_DATAROOTDIR}/doc/${folder} ${ARGN})
endfunction()

# Adds the sub-folder of every module that has one below `folder`.
function(zelto_add_modules folder)
    cmake_path(ABSOLUTE_PATH folder NORMALIZE)
    file(GLOB present CONFIGURE_DEPENDS ${folder}/*/CMakeLists.txt)
    foreach(module IN LISTS ZELTO_MODULES ARGN)
        if(EXISTS ${folder}/${module}/CMakeLists.txt)
            add_subdirectory(${folder}/${module})
        endif()
    endforeach()
endfunction()

# zelto_precompiled(<name> HEADERS ... LIBS ...): headers that are compiled once for many targets.
function(zelto_precompiled name)
    cmake_parse_arguments(ARG "" "" "HEADERS;LIBS" ${ARGN})
    file(CONFIGURE OUTPUT ${PROJECT_BINARY_DIR}/empty.cpp CONTENT "")
    add_library(pch_${name} OBJECT EXCLUDE_FROM_ALL ${PROJECT_BINARY_DIR}/empty.cpp)
    target_link_libraries(pch_${name} PRIVATE ${ARG_LIBS})
    target_precompile_headers(pch_${name} PRIVATE ${ARG_HEADERS})
endfunction()

set(ZELTO_CORE_HEADERS <algorithm> <array> <atomic> <chrono> <cmath> <deque> <filesystem> <functional> <map> <memory>
                       <mutex> <numbers> <numeric> <optional> <ranges> <set> <span> <string> <unordered_map>
                       <unordered_set> <variant> <vector> <fmt/format.h> <QCoreApplication> <QDir> <QFile> <QObject>
                       <QPointer> <QTimer>)
set(ZELTO_WIDGET_HEADERS ${ZELTO_CORE_HEADERS} <QApplication> <QBoxLayout> <QCheckBox> <QComboBox> <QDialog>
                         <QDialogButtonBox> <QGridLayout> <QLabel> <QLineEdit> <QListWidget> <QMainWindow> <QMenu>
                         <QMouseEvent> <QPainter> <QPushButton> <QStyledItemDelegate> <QToolButton> <QTreeView>
                         <QWidget>)
zelto_precompiled(core HEADERS ${ZELTO_CORE_HEADERS} LIBS Qt6::Core fmt::fmt)
zelto_precompiled(widgets HEADERS ${ZELTO_WIDGET_HEADERS} LIBS Qt6::Widgets fmt::fmt)

# The sources of the current folder and its sub-folders, without the main.cpp of programs and without the sub-folders
# that have a CMakeLists.txt of their own.
function(zelto_folder_sources out)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp *.h)
    list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
    file(GLOB own_lists */CMakeLists.txt)
    foreach(own_list IN LISTS own_lists)
        cmake_path(GET own_list PARENT_PATH folder)
        file(GLOB_RECURSE theirs ${folder}/*)
        list(REMOVE_ITEM sources ${theirs})
    endforeach()
    set(${out} ${sources} PARENT_SCOPE)
endfunction()

# With ZELTO_UNITY, each folder of the target is compiled as one unit. Most of a small file's time goes
# into the templates that its neighbours need too. So names that are local to a file must be unique in its folder.
function(zelto_unite_folders target)
    set_target_properties(${target} PROPERTIES UNITY_BUILD ${ZELTO_UNITY} UNITY_BUILD_MODE GROUP)
    get_target_property(sources ${target} SOURCES)
    foreach(source IN LISTS sources)
        cmake_path(GET source PARENT_PATH folder)
        cmake_path(RELATIVE_PATH folder BASE_DIRECTORY ${PROJECT_SOURCE_DIR})
        string(MAKE_C_IDENTIFIER ${folder} group)
        set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${group})
    endforeach()
endfunction()

# zelto_library(<module> [USES <modules>] [LIBS <targets>]): the current folder as the library zelto_<module>.
function(zelto_library module)
    cmake_parse_arguments(ARG "" "" "USES;LIBS" ${ARGN})
    set(target zelto_${module})
    list(TRANSFORM ARG_USES PREPEND zelto_)
    zelto_folder_sources(sources)
    add_library(${target} STATIC ${sources})
    # A module is compiled without waiting for those that it uses.
    set_target_properties(${target} PROPERTIES AUTOMOC ON AUTOGEN_ORIGIN_DEPENDS OFF OPTIMIZE_DEPENDENCIES ON
                                               LINKER_LANGUAGE CXX)
    zelto_unite_folders(${target})
    target_include_directories(${target} PUBLIC ${PROJECT_SOURCE_DIR}/src)
    target_link_libraries(${target} PUBLIC ${ARG_USES} ${ARG_LIBS} Qt6::Core fmt::fmt)

    if("${ARG_USES};${ARG_LIBS}" MATCHES "Widgets|zelto_(controls|views|editing|dialogs|TextureEd|plugins)")
        target_link_libraries(${target} PUBLIC Qt6::Widgets zelto_resources)
        target_precompile_headers(${target} REUSE_FROM pch_widgets)
    else()
        target_precompile_headers(${target} REUSE_FROM pch_core)
    endif()
endfunction()

# zelto_home_file(<source> <name>): adds a data file to the shipped set, from which the program fills its home folder,
# as a step of the target that the caller makes from ${home_files}.
function(zelto_home_file source name)
    set(copy ${PROJECT_BINARY_DIR}/${ZELTO_INSTALL_DATA}/${name})
    add_custom_command(OUTPUT ${copy} DEPENDS ${source} COMMAND ${CMAKE_COMMAND} -E copy ${source} ${copy})
    set(home_files ${home_files} ${copy} PARENT_SCOPE)
endfunction()

# zelto_plugin(<target> <sources> [NAME <file name>]): the plugin <target>.so in the current build folder. It sees only
# the plugins' header.
function(zelto_plugin target)
    cmake_parse_arguments(ARG "" "NAME" "" ${ARGN})
    add_library(${target} MODULE ${ARG_UNPARSED_ARGUMENTS})
    set_target_properties(${target} PROPERTIES PREFIX "" C_STANDARD 11)
    if(ARG_NAME)
        set_target_properties(${target} PROPERTIES OUTPUT_NAME ${ARG_NAME})
    endif()
    target_include_directories(${target} PRIVATE ${PROJECT_SOURCE_DIR}/src/plugins)
    target_link_libraries(${target} PRIVATE m)
endfunction()

# zelto_tests(<module> [WINDOWS [SANITIZED]] [USES <modules>] [LIBS <targets>]): the current folder as the program
# <module>_tests. With WINDOWS it has a display of its own. The others run a second time, sanitized and under a
# decimal-comma locale; with SANITIZED these run a second time too, sanitized.
# A module that has tests of both kinds keeps the first in a sub-folder: zelto_tests(<module>/windows WINDOWS).
function(zelto_tests name)
    cmake_parse_arguments(ARG "WINDOWS;SANITIZED" "" "USES;LIBS" ${ARGN})
    string(REPLACE / _ target ${name}_tests)
    string(REGEX REPLACE /.* "" module ${name})
    if(TARGET zelto_${module})
        list(APPEND ARG_USES ${module})
    endif()
    list(TRANSFORM ARG_USES PREPEND zelto_)
    zelto_folder_sources(sources)
    add_executable(${target} ${sources})
    set_target_properties(${target} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/tests)
    target_link_libraries(${target} PRIVATE ${ARG_USES} ${ARG_LIBS})
    add_dependencies(${target} zelto_home)

    if(ARG_WINDOWS)
        target_link_libraries(${target} PRIVATE window_test_main)
        target_precompile_headers(${target} REUSE_FROM pch_widget_tests)
    else()
        target_link_libraries(${target} PRIVATE windowless_test_main)
        target_precompile_headers(${target} REUSE_FROM pch_core_tests)
        set(ARG_SANITIZED ON)
        set(locale ENVIRONMENT ZELTO_TEST_COMMA_LOCALE=1)
    endif()

    set(discovery DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60 NO_PRETTY_VALUES)
    if(NOT ZELTO_SANITIZE)
        gtest_discover_tests(${target} ${discovery} TEST_PREFIX ${name}/ PROPERTIES TIMEOUT 300)
    elseif(ARG_SANITIZED)
        add_dependencies(sanitized_tests ${target})
        gtest_discover_tests(${target} ${discovery} TEST_PREFIX sanitized/${name}/ PROPERTIES TIMEOUT 600 ${locale})
    endif()
endfunction()

# zelto_bench(<name> <sources> [USES <modules>] [LIBS <targets>]): the program bench/<module>/<name>.
function(zelto_bench name)
    cmake_parse_arguments(ARG "" "" "USES;LIBS" ${ARGN})
    list(TRANSFORM ARG_USES PREPEND zelto_)
    add_executable(${name} ${ARG_UNPARSED_ARGUMENTS})
    target_link_libraries(${name} PRIVATE ${ARG_USES} ${ARG_LIBS})
    target_include_directories(${name} PRIVATE ${PROJECT_SOURCE_DIR}/bench)
    add_dependencies(${name} zelto_home)
    if("${ARG_USES}" MATCHES "zelto_(controls|views|editing|dialogs|TextureEd|plugins|shell|app_driver)")
        target_precompile_headers(${name} REUSE_FROM pch_widgets)
    elseif("${ARG_USES}" MATCHES "zelto_(foundation|imaging|model|materials|povray)")
        target_precompile_headers(${name} REUSE_FROM pch_core)
    endif()
endfunction()
