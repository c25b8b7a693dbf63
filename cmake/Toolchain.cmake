# How everything is compiled: language, warnings, sanitisers, and what keeps a rebuild short.

if(CMAKE_CXX_COMPILER_ID STREQUAL GNU AND CMAKE_CXX_COMPILER_VERSION VERSION_LESS 13)
    message(FATAL_ERROR "g++ ${CMAKE_CXX_COMPILER_VERSION} compiles valid coroutines into crashes, without a warning: "
        "it destroys the temporaries of a co_await twice. Install clang-19, and delete ${PROJECT_BINARY_DIR}.")
endif()

option(DUZAVUR_WERROR "Treat warnings as errors" OFF)
option(DUZAVUR_SANITIZE "Build with the address and undefined-behaviour sanitisers" OFF)

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_RUNTIME_OUTPUT_DIRECTORY ${PROJECT_BINARY_DIR}/bin)

# No fused multiply-add: a recorded game must hit the same cards on every machine and in every build.
add_compile_options(-Wall -Wextra -Wpedantic -Wnon-virtual-dtor -Woverloaded-virtual -Wsuggest-override
    -Wno-missing-field-initializers -ffp-contract=off)
# Clang blames every caller of std::stable_sort for a deprecated function that libstdc++ 12 uses inside it.
# It also takes `typeid(*pointer)` for a side effect when the pointer is a smart one.
add_compile_options("$<$<CXX_COMPILER_ID:Clang>:-Wno-deprecated-declarations;-Wno-potentially-evaluated-expression>")
if(DUZAVUR_WERROR)
    add_compile_options(-Werror)
endif()

if(DUZAVUR_SANITIZE)
    set(sanitizers -fsanitize=address,undefined,float-cast-overflow -fno-sanitize-recover=all)
    add_compile_options(${sanitizers} -fno-omit-frame-pointer)
    add_compile_definitions(_GLIBCXX_ASSERTIONS)
    add_link_options(${sanitizers})
endif()

find_program(CCACHE ccache)
if(CCACHE)
    # These settings let the cache serve whatever is compiled with precompiled headers, and spare it a run of the
    # preprocessor for each file that it doesn't have. It serves one place: a precompiled header holds its own absolute
    # path, so a checkout elsewhere compiles everything anew, unless it is mounted at the same path.
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_DEPEND=1 CCACHE_INODECACHE=1
        CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
    add_compile_options("$<$<CXX_COMPILER_ID:Clang>:SHELL:-Xclang -fno-pch-timestamp>")
endif()

find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

# Thin archives only name their objects, so a floor is put together at once.
set(CMAKE_CXX_ARCHIVE_CREATE "<CMAKE_AR> qcT <TARGET> <OBJECTS>")
set(CMAKE_CXX_ARCHIVE_APPEND "<CMAKE_AR> qT <TARGET> <OBJECTS>")

find_package(fmt REQUIRED)
find_package(nlohmann_json REQUIRED)

set(STANDARD_HEADERS
    <algorithm> <array> <cmath> <coroutine> <filesystem> <functional> <map> <memory> <optional> <ranges> <span>
    <string> <string_view> <unordered_map> <utility> <variant> <vector> <fmt/core.h>)

# Makes `name` a target that only holds precompiled headers, for others to reuse.
function(add_precompiled_headers name)
    file(CONFIGURE OUTPUT ${PROJECT_BINARY_DIR}/empty.cpp CONTENT "")
    add_library(${name} STATIC ${PROJECT_BINARY_DIR}/empty.cpp)
    target_link_libraries(${name} PUBLIC fmt::fmt nlohmann_json::nlohmann_json)
    target_precompile_headers(${name} PRIVATE ${ARGN})
endfunction()

add_precompiled_headers(standard_headers ${STANDARD_HEADERS})
