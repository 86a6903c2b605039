# korvel_area(NAME [USES area...] [LIBRARIES library...])
#
# One object library for src/NAME. Its sources are whatever .cpp files lie there: adding a screen touches no build file.
# An area without sources yet is an interface only.
function(korvel_area name)
    cmake_parse_arguments(AREA "" "" "USES;LIBRARIES" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${name}/*.cpp)
    file(GLOB_RECURSE resources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${name}/*.qrc)
    if(sources)
        add_library(${name} OBJECT ${sources} ${resources})
        set_target_properties(${name} PROPERTIES AUTORCC ON)
        target_precompile_headers(${name} REUSE_FROM precompiled)
        target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/cmake)
        set(scope PUBLIC)
    else()
        add_library(${name} INTERFACE)
        set(scope INTERFACE)
    endif()
    target_include_directories(${name} ${scope} ${CMAKE_SOURCE_DIR}/src)
    target_link_libraries(${name} ${scope} ${AREA_USES} ${AREA_LIBRARIES})
    set_property(GLOBAL APPEND PROPERTY KORVEL_AREAS ${name})
endfunction()

# Everything of the program but its main(), for the program itself and for the tests.
function(korvel_link_program target)
    get_property(areas GLOBAL PROPERTY KORVEL_AREAS)
    target_link_libraries(${target} PRIVATE ${areas})
endfunction()
