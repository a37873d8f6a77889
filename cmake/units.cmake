# Headers take 90% of the compiler's time, so the files of a folder are compiled together, about twelve at a time.
# Therefore names that are local to a file must be unique in its folder.
set(UNIT_SIZE 12 CACHE STRING "How many files of a folder are compiled together; 1 shows missing includes")

# Sets RESULT to units with the given files. Their includes are relative, so that all checkouts can share ccache's
# results.
function(make_units RESULT)
    set(FOLDERS)
    foreach(FILE ${ARGN})
        cmake_path(GET FILE PARENT_PATH FOLDER)
        list(APPEND FOLDERS ${FOLDER})
        list(APPEND FILES_OF_${FOLDER} ${FILE})
    endforeach()
    list(REMOVE_DUPLICATES FOLDERS)

    set(UNITS)
    foreach(FOLDER ${FOLDERS})
        make_units_of_folder(${FOLDER} ${FILES_OF_${FOLDER}})
    endforeach()
    set(${RESULT} ${UNITS} PARENT_SCOPE)
endfunction()

# Appends to UNITS. The units of a folder have the same number of files.
function(make_units_of_folder FOLDER)
    string(REPLACE ${CMAKE_BINARY_DIR}/ "" NAME ${FOLDER})
    string(REPLACE ${CMAKE_SOURCE_DIR}/ "" NAME ${NAME})
    set(HOME ${CMAKE_BINARY_DIR}/units/${NAME})
    list(LENGTH ARGN FILE_COUNT)
    math(EXPR UNIT_COUNT "(${FILE_COUNT} + ${UNIT_SIZE} - 1) / ${UNIT_SIZE}")
    foreach(NUMBER RANGE 1 ${UNIT_COUNT})
        math(EXPR FIRST "(${NUMBER} - 1) * ${FILE_COUNT} / ${UNIT_COUNT}")
        math(EXPR LENGTH "${NUMBER} * ${FILE_COUNT} / ${UNIT_COUNT} - ${FIRST}")
        list(SUBLIST ARGN ${FIRST} ${LENGTH} FILES)
        set(TEXT)
        foreach(FILE ${FILES})
            file(RELATIVE_PATH FILE ${CMAKE_SOURCE_DIR} ${FILE})
            string(APPEND TEXT "#include \"${FILE}\"\n")
        endforeach()
        file(CONFIGURE OUTPUT ${HOME}/${NUMBER}.cpp CONTENT "${TEXT}")
        list(APPEND UNITS ${HOME}/${NUMBER}.cpp)
    endforeach()
    set(UNITS ${UNITS} PARENT_SCOPE)
endfunction()
