#!/usr/bin/env bash
# Measures a program as a player runs it (needs xvfb).
#   bench/running.sh [PROGRAM [SECONDS]]    build/gallery for a minute, unless told otherwise
set -euo pipefail
source "$(dirname "$0")/screen.sh"
program=${1:-build/gallery}
seconds=${2:-60}
samples=10

"$program" >"$folder/log" 2>&1 &
pid=$!
for ((sample = 1; sample <= samples; ++sample)); do
    sleep $((seconds / samples))
    printf '%4d s: %s MB\n' $((sample * (seconds / samples))) "$(megabytes $pid VmRSS)"
done
used=$(processor_seconds $pid)
peak=$(megabytes $pid VmHWM)
kill $pid
wait $pid

# The program's last words are "3600 pictures in 60.0 s".
grep -o '[0-9]* pictures in [0-9.]*' "$folder/log" | awk -v used="$used" -v peak="$peak" '{
    printf "%.1f pictures a second, %.2f ms of processor time each, %s MB at most\n", $1 / $4, 1000 * used / $1, peak }'
