#!/usr/bin/env bash
# Measures the game's first start up to its first picture, and what it costs while minimised (needs xvfb, openbox, xdotool).
#   bench/starting.sh [PROGRAM]    build/gateward, unless told otherwise; ./play includes its checks
set -euo pipefail
source "$(dirname "$0")/../scripts/usage.sh"
expect '!(-*)' "${1-}"
cd "$(dirname "$0")/.."
type openbox >/dev/null
source bench/screen.sh
program=${1:-build/gateward}
starts=10
minimised_seconds=20

start() {
    forget_player
    local began=${EPOCHREALTIME/[.,]/} line
    exec {log}< <(exec "$program" 2>&1)
    pid=$!
    while read -r -u "$log" line && [[ $line != *"first picture"* ]]; do :; done
    echo "first picture after $(((${EPOCHREALTIME/[.,]/} - began) / 1000)) ms, with $(megabytes $pid) MB"
}

stop() {
    kill $pid
    cat <&"$log" >/dev/null
}

openbox &>/dev/null &
sleep 1
for ((run = 1; run < starts; ++run)); do
    start
    stop
done

start
sleep 6
xdotool search --name '^Gateward$' windowminimize --sync
sleep 1
before=$(processor_seconds $pid)
sleep $minimised_seconds
awk -v used="$(processor_seconds $pid)" -v before="$before" -v seconds=$minimised_seconds \
    'BEGIN { printf "minimised at the title: %.2f %% of a core\n", 100 * (used - before) / seconds }'
stop
