# g++ 12 frees the temporaries of co_await expressions twice, mostly in silence.
if(NOT CMAKE_CXX_COMPILER_ID STREQUAL "Clang" OR CMAKE_CXX_COMPILER_VERSION VERSION_LESS 19)
  message(FATAL_ERROR "Gateward needs clang 19 or newer. ./play installs it; or run: cmake --preset release")
endif()

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

# Game arithmetic is exact to the last bit: no fused operations, and never -ffast-math.
add_compile_options(-ffp-contract=off -Wall -Wextra -Wno-missing-field-initializers)
# Debian 12's std::stable_sort calls a function that its own library marks as deprecated.
add_compile_options(-Wno-deprecated-declarations)
# Line numbers do for a stack, and keep the build small. Only a debugger needs more, and CMake's own -g brings it.
add_compile_options($<$<NOT:$<CONFIG:Debug>>:-gline-tables-only>)
add_compile_definitions(BOOST_ASIO_HAS_CO_AWAIT BOOST_ASIO_HAS_STD_COROUTINE)
add_link_options(-fuse-ld=lld-19 LINKER:--as-needed)

# A newer library may bring warnings, and they must keep nobody from playing.
if(GATEWARD_CHECKED OR GATEWARD_QUICK)
  add_compile_options(-Werror)
endif()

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
  # Without the depend mode, a header that is saved while a build runs can leave a wrong object in the cache for good. The
  # rest is what ccache asks for where headers are precompiled.
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_DEPEND=1 CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})
  add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
endif()
