# One static library a floor, made of whatever its folder holds: adding a file never touches the build.

# Makes the library of each floor in the table; that of profiles/game is called profiles_game.
# Sets FLOORS, and for each of them NAME_FOLDER, NAME_STANDS_ON and NAME_SEES (itself and all below it).
function(add_floors table)
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${table})
    file(STRINGS ${table} rows REGEX "^[a-z]")
    set(FLOORS)
    foreach(row IN LISTS rows)
        string(REGEX MATCH "^[^ ]+" folder "${row}")
        string(REPLACE / _ row "${row}")
        separate_arguments(below UNIX_COMMAND "${row}")
        list(POP_FRONT below floor)
        list(APPEND FLOORS ${floor})

        set(${floor}_FOLDER ${folder})
        set(${floor}_STANDS_ON ${below})
        foreach(lower IN LISTS below)
            list(APPEND ${floor}_SEES ${${lower}_SEES})
        endforeach()
        list(APPEND ${floor}_SEES ${floor})
        list(REMOVE_DUPLICATES ${floor}_SEES)
        list(APPEND results ${floor}_FOLDER ${floor}_STANDS_ON ${floor}_SEES)
    endforeach()

    foreach(floor IN LISTS FLOORS)
        find_floor_files(sources src ${floor} *.cpp)
        # The empty file keeps a floor standing that has no source yet.
        add_library(${floor} STATIC ${sources} ${PROJECT_BINARY_DIR}/empty.cpp)
        target_include_directories(${floor} PUBLIC src)
        target_link_libraries(${floor} PUBLIC ${${floor}_STANDS_ON} standard_headers)
        target_precompile_headers(${floor} REUSE_FROM standard_headers)
    endforeach()
    return(PROPAGATE FLOORS ${results})
endfunction()

# The files in a floor's folder under `top`, without those of a floor that lies inside it.
function(find_floor_files result top floor pattern)
    file(GLOB_RECURSE files CONFIGURE_DEPENDS RELATIVE ${PROJECT_SOURCE_DIR} ${top}/${${floor}_FOLDER}/${pattern})
    foreach(other IN LISTS FLOORS)
        if(${other}_FOLDER MATCHES "^${${floor}_FOLDER}/")
            list(FILTER files EXCLUDE REGEX "^${top}/${${other}_FOLDER}/")
        endif()
    endforeach()
    set(${result} ${files} PARENT_SCOPE)
endfunction()

# Nobody calls a move or a scene that registers itself, so the linker must be told to keep every file.
function(link_whole_floors program)
    # From the top down. In any other order CMake names a floor twice, which the system's own linker refuses.
    set(top_down ${ARGN})
    list(REVERSE top_down)
    target_link_libraries(${program} PRIVATE ${top_down})
    list(JOIN ARGN "," floors)
    set_property(TARGET ${program} PROPERTY LINK_LIBRARY_OVERRIDE "WHOLE_ARCHIVE,${floors}")
endfunction()

# A program that stands on the whole house.
function(add_program name)
    add_executable(${name} ${ARGN})
    link_whole_floors(${name} ${FLOORS})
    target_precompile_headers(${name} REUSE_FROM standard_headers)
endfunction()
