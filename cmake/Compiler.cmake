# How every file is compiled and linked.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -DNDEBUG")
set(CMAKE_CXX_FLAGS_DEBUG "-g1 -D_GLIBCXX_ASSERTIONS")

# g++ 12 gives -Wrestrict for plain string additions, and -Wtsan for the fences of Boost.Asio.
add_compile_options(-Wall -Wextra -Werror -Wno-restrict)
if(SANITIZERS STREQUAL "thread")
  add_compile_options(-Wno-tsan)
endif()
if(SANITIZERS)
  add_compile_options(-fsanitize=${SANITIZERS} -fno-sanitize-recover=all -fno-omit-frame-pointer)
  add_link_options(-fsanitize=${SANITIZERS})
endif()

# -rdynamic gives stack traces their names.
add_link_options(-fuse-ld=mold -rdynamic)

# With these settings a file compiled in one clone is found again in every other, precompiled header or not.
# They only work as long as no definition holds an absolute path. The inode cache saves reading the precompiled
# header, 100 MB, for each file.
option(USE_CCACHE "Compile through ccache" ON)
if(USE_CCACHE)
  find_program(CCACHE ccache REQUIRED)
  add_compile_options(-fpch-preprocess)
  set(CMAKE_CXX_COMPILER_LAUNCHER
      env CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1
      CCACHE_INODECACHE=1 ${CCACHE})
endif()
