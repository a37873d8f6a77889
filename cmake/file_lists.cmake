# Sets RESULT to the files that match, for the DEPENDS of a command. Ninja compares dates, and a renamed file keeps its
# own, while a deleted one has none. So behind the files stands a list of them, which is written anew when it differs.
function(find_files RESULT)
    file(GLOB_RECURSE FILES CONFIGURE_DEPENDS ${ARGN})
    set(LIST ${CMAKE_BINARY_DIR}/lists/${RESULT}.txt)
    string(REPLACE ";" "\n" TEXT "${FILES}")
    file(CONFIGURE OUTPUT ${LIST} CONTENT "${TEXT}\n" @ONLY)
    set(${RESULT} ${FILES} ${LIST} PARENT_SCOPE)
endfunction()
