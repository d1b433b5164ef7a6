#!/usr/bin/env bash
# usage: tests/fuzz.sh [INPUTS [END...]]
# Throws so many inputs, a million at first, at each end that reads bytes from outside. It starts from the files in
# tests/*/hostile, and a finding belongs among them. What it has learnt, its logs and its findings stay in build/fuzzing.
# The address sanitizer makes each input ten times slower, so it only gets those that have reached new code.
set -euo pipefail
source "$(dirname "$0")/../scripts/usage.sh"
expect '*([0-9])' "${1-}"
cd "$(dirname "$0")/.."

export FUZZ_INPUTS=${1:-1000000}
ends=${*:2}

fuzz() {
    local folder=build/fuzzing/$1
    mkdir -p "$folder"
    local options=(-max_len=1024 -timeout=60 -entropic=0 -print_funcs=0 -artifact_prefix="$folder-" "$folder")
    FUZZ_END=$1 build/quick/fuzz "${options[@]}" tests/*/hostile &>"$folder.log"
    if grep -q "^tried $FUZZ_INPUTS inputs" "$folder.log" &&
        build/checked/fuzz -runs=0 -detect_leaks=0 "${options[@]}" &>>"$folder.log"; then
        echo "$1: no finding in $FUZZ_INPUTS inputs"
    else
        echo "$1: FAILED, see $folder.log"
        return 1
    fi
}

for preset in quick checked; do
    cmake --preset $preset >/dev/null
    ninja -C build/$preset fuzz
done
export -f fuzz
printf '%s\n' ${ends:-requests replies room-service room-client chat-service chat-client} |
    xargs -L 1 -P "${JOBS:-$(nproc)}" bash -c 'fuzz "$1"' fuzz
