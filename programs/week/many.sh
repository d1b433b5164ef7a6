#!/usr/bin/env bash
# usage: programs/week/many.sh [FIRST_SEED [LAST_SEED [OPTION OF WEEK...]]]
# Lives each seed's week under the sanitizers and in the release build, and expects both to end with the same records.
# The seed also chooses the players and the language. JOBS seeds run at once. Two programs that are built already
# can be named in WEEKS instead.
set -euo pipefail
source "$(dirname "$0")/../../scripts/usage.sh"
expect '*([0-9])' "${1-}"
cd "$(dirname "$0")/../.."

casts=("new" "veteran --rich" "new_raider new_raider" "claimant" "collector smith --rich" "veteran" "new learner"
       "new_raider regular_raider veteran appraiser --rich" "spender" "new_raider --rich" "climber mutant_hunter shopper")
languages=(en_US ko_KR ja_JP zh_TW)

options_of() {
    echo -n "--seed $1 --language ${languages[$1 % ${#languages[@]}]}"
    local word players=
    for word in ${casts[$1 % ${#casts[@]}]}; do
        case $word in
            --rich) echo -n " --rich 1" ;;
            new) players+=,new ;;
            *) players+=,tests/players/$word.json ;;
        esac
    done
    echo -n " --players ${players#,}"
}

live() {
    local program output digest first=
    for program in $WEEKS; do
        if ! output=$("$program" "$@" 2>&1); then
            printf 'FAILED: %s\n%s\n' "$program $*" "$output"
            return 1
        fi
        digest=$(grep '^seed .*: records' <<<"$output")
        if [ "$digest" != "${first:=$digest}" ]; then
            echo "FAILED: the builds end with different records: $*"
            return 1
        fi
    done
    echo "$digest; $(tail -1 <<<"$output")"
}

if [ -z "${WEEKS:-}" ]; then
    cmake --preset release >/dev/null
    ninja -C build week
    cmake --preset checked >/dev/null
    ninja -C build/checked week
fi
export WEEKS=${WEEKS:-build/week build/checked/week}
export -f live
for seed in $(seq "${1:-1}" "${2:-${1:-${#casts[@]}}}"); do
    echo $(options_of "$seed") "${@:3}"
done | xargs -L 1 -P "${JOBS:-$(nproc)}" bash -c 'live "$@"' live
