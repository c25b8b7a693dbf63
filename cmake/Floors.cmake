# One static library a floor, made of whatever its folder holds: adding a file never touches the build.

# Makes the library of each floor that has sources, linked to those before it.
# Sets HOUSE (all names, in order) and FLOORS (those that are built).
function(add_floors)
    set(built)
    foreach(floor IN LISTS ARGN)
        file(GLOB_RECURSE sources CONFIGURE_DEPENDS src/${floor}/*.cpp)
        if(NOT sources)
            continue()
        endif()
        add_library(${floor} STATIC ${sources})
        target_include_directories(${floor} PUBLIC src)
        target_link_libraries(${floor} PUBLIC ${built} standard_headers)
        target_precompile_headers(${floor} REUSE_FROM standard_headers)
        list(PREPEND built ${floor})
    endforeach()
    list(REVERSE built)
    set(HOUSE ${ARGN} PARENT_SCOPE)
    set(FLOORS ${built} PARENT_SCOPE)
endfunction()

# Nobody calls a move or a scene that registers itself, so the linker must be told to keep every file.
function(link_whole_floors program)
    target_link_libraries(${program} PRIVATE ${ARGN})
    list(JOIN ARGN "," floors)
    set_property(TARGET ${program} PROPERTY LINK_LIBRARY_OVERRIDE "WHOLE_ARCHIVE,${floors}")
endfunction()

# A program that stands on the whole house.
function(add_program name)
    add_executable(${name} ${ARGN})
    link_whole_floors(${name} ${FLOORS})
    target_precompile_headers(${name} REUSE_FROM standard_headers)
endfunction()
