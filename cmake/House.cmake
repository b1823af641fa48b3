# How everything is compiled: language, warnings, cache and linker.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(HOUSE_FLAGS "-O2;-g1" CACHE STRING "Optimisation, debug and sanitizer flags of this preset")
option(UNIT_PER_FOLDER "Compile the sources of a folder as one translation unit" ON)

file(RELATIVE_PATH UP_TO_SOURCES ${CMAKE_BINARY_DIR} ${CMAKE_SOURCE_DIR})
add_compile_options(${HOUSE_FLAGS})
add_link_options(${HOUSE_FLAGS})
add_compile_options(
    -Wall -Wextra -Werror
    -Woverloaded-virtual    # a hook with other parameters than the base's would never be called
    -Wno-pmf-conversions    # engine/reflect/Overrides.h compares methods by their address
    -Wno-subobject-linkage  # takes the sources of a folder's unit for headers
    -Wno-array-bounds -Wno-restrict # g++ 12 raises both falsely
    -ffp-contract=off               # players of one room must compute the same routes
    # Logs and call stacks name files from the source folder on, also where ccache made the path relative.
    -ffile-prefix-map=${CMAKE_SOURCE_DIR}/= -ffile-prefix-map=${UP_TO_SOURCES}=)
add_compile_definitions(_GLIBCXX_ASSERTIONS)
if(HOUSE_FLAGS MATCHES "-fsanitize=")
    add_compile_options(-Wno-maybe-uninitialized) # g++ raises it falsely among these checks
endif()

find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER env
        CCACHE_SLOPPINESS=pch_defines,time_macros
        CCACHE_BASEDIR=${CMAKE_SOURCE_DIR}
        CCACHE_NOHASHDIR=1
        CCACHE_PCH_EXTSUM=1
        ${CCACHE})
    set(CMAKE_C_COMPILER_LAUNCHER ${CMAKE_CXX_COMPILER_LAUNCHER})
endif()

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

find_package(Threads REQUIRED)
find_package(PkgConfig REQUIRED)
find_package(OpenSSL REQUIRED)

# One precompiled header with standard headers only, for the engine, tools, tests and programs.
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/precompiled.cpp CONTENT "")
add_library(precompiled STATIC ${CMAKE_BINARY_DIR}/precompiled.cpp)
target_precompile_headers(precompiled PRIVATE
    <algorithm> <any> <array> <atomic> <bit> <chrono> <cmath> <compare> <concepts> <coroutine> <cstdint> <cstring>
    <deque> <exception> <filesystem> <functional> <limits> <list> <map> <memory> <mutex> <numbers> <optional> <set>
    <source_location> <span> <stdexcept> <string> <string_view> <thread> <tuple> <type_traits>
    <typeinfo> <unordered_map> <unordered_set> <utility> <variant> <vector>)
target_compile_options(precompiled PRIVATE -fpch-preprocess)

# What nearly every unit of the framework, the game and the plug-in manager includes, read once too; who edits one of these
# compiles all those units anyway. Of the standard headers it has only those that many of them need. Presets that compile
# file by file do without, so that they find missing includes.
set(SHARED_HEADERS precompiled)
if(UNIT_PER_FOLDER)
    set(SHARED_HEADERS precompiled_framework)
    add_library(precompiled_framework STATIC ${CMAKE_BINARY_DIR}/precompiled.cpp)
    target_include_directories(precompiled_framework PRIVATE ${CMAKE_SOURCE_DIR})
    target_precompile_headers(precompiled_framework PRIVATE
        <algorithm> <array> <atomic> <bit> <cmath> <compare> <concepts> <coroutine> <cstdint> <cstring> <deque>
        <exception> <functional> <limits> <map> <memory> <numbers> <optional> <set> <source_location> <span>
        <stdexcept> <string> <string_view> <tuple> <type_traits> <typeinfo> <unordered_map> <unordered_set> <utility>
        <variant> <vector>
        <engine/reflect/Describe.h> <engine/render/Camera.h> <engine/render/Material.h> <engine/scene/Component.h>
        <engine/scene/Resources.h> <engine/scene/Routine.h> <engine/scene/Scene.h> <engine/scene/SceneObject.h>
        <engine/scene/Transform.h> <engine/ui/RectTransform.h> <framework/core/Core.h> <framework/core/logging/Log.h>
        <framework/core/properties/SmartProperty.h> <framework/core/services/CoreService.h>)
    target_compile_options(precompiled_framework PRIVATE -fpch-preprocess)
endif()

# Each build writes the compiled form of the standard headers a little differently. The cache takes this sum for it, or no
# clone could use what another one has compiled. The other form it knows by its content, which changes with ours.
get_target_property(STANDARD_HEADERS precompiled PRECOMPILE_HEADERS)
string(SHA256 SUM "${CMAKE_CXX_COMPILER_VERSION} ${HOUSE_FLAGS} ${STANDARD_HEADERS}")
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/CMakeFiles/precompiled.dir/cmake_pch.hxx.gch.sum CONTENT "${SUM}")
