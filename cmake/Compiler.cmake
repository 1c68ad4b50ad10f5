# How every file is compiled and linked.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
# The server's numbers go into sums and differences everywhere. With -fwrapv the wildest one gives a wrong figure at worst.
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -DNDEBUG -fwrapv")
if(NOT SANITIZERS)  # which have checks of their own
  # What others send is read in here. These cost nothing that can be measured.
  string(APPEND CMAKE_CXX_FLAGS_RELEASE " -fstack-protector-strong -U_FORTIFY_SOURCE -D_FORTIFY_SOURCE=2")
  set(CMAKE_EXE_LINKER_FLAGS_RELEASE "-Wl,-z,now")
endif()
set(CMAKE_CXX_FLAGS_DEBUG "-D_GLIBCXX_ASSERTIONS")

add_compile_options(-Wall -Wextra -Werror)
# Clang warns of the library's own std::stable_sort, and of typeid(*pointer).
add_compile_options(-Wno-deprecated-declarations -Wno-potentially-evaluated-expression)
add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
add_link_options($<$<CONFIG:Debug>:-no-pie>)  # else a test program would first mend its million addresses, at each start
if(SANITIZERS)
  add_compile_options(-g1 -fsanitize=${SANITIZERS} -fno-sanitize-recover=all -fno-omit-frame-pointer)
  add_link_options(-fsanitize=${SANITIZERS})
endif()
if(SANITIZERS MATCHES address)
  add_compile_options(-fsanitize-address-use-after-return=never)  # it would give each call a frame on the heap
endif()

# -rdynamic gives stack traces their names.
add_link_options(-fuse-ld=mold -rdynamic)

option(USE_CCACHE "Compile through ccache" ON)
if(USE_CCACHE)
  file(RELATIVE_PATH up ${CMAKE_BINARY_DIR} ${CMAKE_SOURCE_DIR})
  file(CREATE_LINK ${up} ${CMAKE_BINARY_DIR}/project SYMBOLIC)
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/tools/compile ${up})
endif()
