# Sets RESULT to the files that match, for the DEPENDS of a command. Ninja only compares dates, and would miss renamed
# and deleted files. So RESULT also contains a file with their names, which is written when they change.
function(find_files RESULT)
    file(GLOB_RECURSE FILES CONFIGURE_DEPENDS ${ARGN})
    set(LIST ${CMAKE_BINARY_DIR}/lists/${RESULT}.txt)
    string(REPLACE ";" "\n" TEXT "${FILES}")
    file(CONFIGURE OUTPUT ${LIST} CONTENT "${TEXT}\n" @ONLY)
    set(${RESULT} ${FILES} ${LIST} PARENT_SCOPE)
endfunction()
