# Joins the grid layouts of resources/grids (one file a procedure) into the files that the program reads, beside it:
# GRID.INI names the file of each procedure. Those in the folder backoffice go into GridBrevanePlus.INI.
#
#     cmake -DFROM=resources/grids -DTO=build/bin -DBUILD=28 -P cmake/GridLayouts.cmake
set(index "[VERSION]\nMajorBuildNumber=${BUILD}\n\n[GRIDS]\n")
foreach(target "GRID03|${FROM}" "GridBrevanePlus|${FROM}/backoffice")
    string(REPLACE "|" ";" target "${target}")
    list(GET target 0 name)
    list(GET target 1 folder)
    set(text "")
    file(GLOB layouts ${folder}/*.ini)
    foreach(layout ${layouts})
        file(READ ${layout} section)
        string(APPEND text "${section}\n")
        cmake_path(GET layout STEM procedure)
        string(APPEND index "${procedure}=${name}.INI\n")
    endforeach()
    file(WRITE ${TO}/${name}.INI "${text}")
endforeach()
file(WRITE ${TO}/GRID.INI "${index}")
