#!/usr/bin/env bash
# Measures a program as a player runs it, in a window of 1920 x 1080 without a graphics card (needs xvfb).
#   bench/running.sh [PROGRAM [SECONDS]]    build/gallery for a minute, unless told otherwise
set -euo pipefail
program=${1:-build/gallery}
seconds=${2:-60}
samples=10

folder=$(mktemp -d)
for name in gateward gateward-gallery; do
    mkdir "$folder/$name"
    echo '{"width": 1920, "height": 1080}' >"$folder/$name/window.json"
done
exec {display}< <(echo $BASHPID; exec Xvfb -displayfd 1 -screen 0 1920x1080x24 2>/dev/null)
read -r -u "$display" server
read -r -u "$display" number
trap 'kill "$server" $(jobs -p); rm -rf "$folder"' EXIT

DISPLAY=:$number XDG_DATA_HOME=$folder SDL_AUDIODRIVER=dummy "$program" >"$folder/log" 2>&1 &
pid=$!
for ((sample = 1; sample <= samples; ++sample)); do
    sleep $((seconds / samples))
    awk -v at=$((sample * (seconds / samples))) '/^VmRSS/ { printf "%4d s: %.1f MB\n", at, $2 / 1024 }' "/proc/$pid/status"
done
ticks=$(awk '{ print $14 + $15 }' "/proc/$pid/stat")
peak=$(awk '/^VmHWM/ { print $2 }' "/proc/$pid/status")
kill "$pid"
wait "$pid"

# The program's last words are "3600 pictures in 60.0 s".
grep -o '[0-9]* pictures in [0-9.]*' "$folder/log" | awk -v ticks="$ticks" -v hertz="$(getconf CLK_TCK)" -v peak="$peak" '{
    printf "%.1f pictures a second, %.2f ms of processor time each, %.1f MB at most\n", $1 / $4, 1000 * ticks / hertz / $1, peak / 1024 }'
