# Joins the grid layouts of resources/grids (one file a procedure) into GRID03.INI, which the program reads, beside it. The
# order of a list at first is the default of its procedure's @sort. GRID.INI names the file of each procedure.
#
#     cmake -DFROM=resources/grids -DPROCEDURES=database/procedures -DTO=build/bin -DBUILD=28 -P cmake/GridLayouts.cmake
set(sorted "")
file(GLOB scripts ${PROCEDURES}/*/*.sql)
foreach(script ${scripts})
    file(STRINGS ${script} head REGEX "^CREATE PROCEDURE dbo.* @sort nvarchar" LIMIT_COUNT 1)
    if(head MATCHES "dbo\\.([A-Za-z0-9_]+) @sort nvarchar\\(100\\) = '([^']+)'" AND NOT CMAKE_MATCH_2 STREQUAL "1")
        list(APPEND sorted ${CMAKE_MATCH_1})
        set(order_${CMAKE_MATCH_1} "SortOrder=${CMAKE_MATCH_2}\n")
    endif()
endforeach()

set(text "")
set(index "[VERSION]\nMajorBuildNumber=${BUILD}\n\n[GRIDS]\n")
file(GLOB layouts ${FROM}/*.ini)
foreach(layout ${layouts})
    file(READ ${layout} section)
    cmake_path(GET layout STEM procedure)
    string(APPEND text "${section}${order_${procedure}}\n")
    string(APPEND index "${procedure}=GRID03.INI\n")
    list(REMOVE_ITEM sorted ${procedure})
endforeach()
foreach(procedure ${sorted}) # without a layout of its own
    string(APPEND text "[${procedure}]\n${order_${procedure}}\n")
endforeach()
file(WRITE ${TO}/GRID03.INI "${text}")
file(WRITE ${TO}/GridBrevanePlus.INI "") # users' files are copied under this name, too
file(WRITE ${TO}/GRID.INI "${index}")
