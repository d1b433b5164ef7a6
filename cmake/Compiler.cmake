# g++ 12 frees the temporaries of co_await expressions twice, mostly in silence.
if(NOT CMAKE_CXX_COMPILER_ID STREQUAL "Clang" OR CMAKE_CXX_COMPILER_VERSION VERSION_LESS 19)
  message(FATAL_ERROR "Gateward needs clang 19 or newer. ./play installs it; or run: cmake --preset release")
endif()

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

# Game arithmetic is exact to the last bit: no fused operations, and never -ffast-math.
add_compile_options(-ffp-contract=off -Wall -Wextra -Werror -Wno-missing-field-initializers -gline-tables-only)
# Debian 12's std::stable_sort calls a function that its own library marks as deprecated.
add_compile_options(-Wno-deprecated-declarations)
add_compile_definitions(BOOST_ASIO_HAS_CO_AWAIT BOOST_ASIO_HAS_STD_COROUTINE)
add_link_options(-fuse-ld=lld-19 LINKER:--as-needed)

if(GATEWARD_CHECKED)
  set(sanitizers -fsanitize=address,undefined -fno-sanitize-recover=all)
  add_compile_options(-O0 -D_GLIBCXX_ASSERTIONS ${sanitizers})
  add_link_options(${sanitizers})
elseif(GATEWARD_QUICK)
  add_compile_options(-O0 -D_GLIBCXX_ASSERTIONS)
else()
  add_compile_options(-O2 -DNDEBUG)
endif()

find_program(CCACHE ccache)
if(CCACHE)
  # All copies of the project share the cache, wherever they are: objects and precompiled headers name its files from its
  # root. So the cache ignores the options that say where that is, -Xclang with all that it takes among them. A precompiled
  # header also names files of the build folder, which has to be the same one within each copy.
  string(REPLACE "${PROJECT_SOURCE_DIR}/" "" build_folder "${PROJECT_BINARY_DIR}")
  add_compile_options(-ffile-prefix-map=${PROJECT_SOURCE_DIR}=. -fdebug-compilation-dir=.
                      "SHELL:-Xclang -fno-pch-timestamp -Xclang -relocatable-pch"
                      "SHELL:-Xclang -isysroot -Xclang ${PROJECT_SOURCE_DIR}")
  # Without the depend mode, a header that is saved while a build runs can leave a wrong object in the cache for good.
  set(CMAKE_CXX_COMPILER_LAUNCHER
      env CCACHE_DEPEND=1 CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1
      "CCACHE_IGNOREOPTIONS=-Xclang -ffile-prefix-map=*" CCACHE_NAMESPACE=${build_folder} CCACHE_ABSSTDERR=1 ${CCACHE})
endif()
