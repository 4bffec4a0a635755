# Gives ctest one test for each suite of the test program, so that they run side by side.
execute_process(COMMAND ${TESTS} --gtest_list_tests OUTPUT_VARIABLE list COMMAND_ERROR_IS_FATAL ANY)
string(REGEX MATCHALL "\n[^ \n]+[.]" suites "\n${list}")
foreach(suite ${suites})
  string(REGEX REPLACE "\n(.*)[.]" "\\1" suite ${suite})
  add_test(${suite} ${TESTS} --gtest_brief=1 --gtest_filter=${suite}.*)
endforeach()
