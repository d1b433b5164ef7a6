#!/bin/bash
# usage: tests/fuzz.sh [INPUTS [END...]]
# Throws so many inputs, a million at first, at each end that reads bytes from outside. It starts from the files in
# tests/*/hostile, and a finding belongs among them. What it has learnt, its logs and its findings stay in build/fuzzing.
set -euo pipefail
cd "$(dirname "$0")/.."

export FUZZ_INPUTS=${1:-1000000}
ends=${*:2}

fuzz() {
  local folder=build/fuzzing/$1
  mkdir -p "$folder"
  # Noting who has allocated each block would take a third of the time. Run a finding again to be told.
  FUZZ_END=$1 ASAN_OPTIONS=malloc_context_size=0:detect_leaks=0 \
    build/quick/fuzz -max_len=1024 -timeout=30 -artifact_prefix="$folder-" "$folder" tests/*/hostile &>"$folder.log"
  if grep -q "^tried $FUZZ_INPUTS inputs" "$folder.log"; then
    echo "$1: no finding in $FUZZ_INPUTS inputs"
  else
    echo "$1: FAILED, see $folder.log"
    return 1
  fi
}

cmake --preset quick >/dev/null && ninja -C build/quick fuzz
export -f fuzz
printf '%s\n' ${ends:-requests replies room-service room-client chat-service chat-client} |
  xargs -L 1 -P "${JOBS:-$(nproc)}" bash -c 'fuzz "$1"' fuzz
