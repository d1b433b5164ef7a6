#!/usr/bin/env bash
# Measures the game as a player runs it, with the local services in the same program (needs xvfb and xdotool).
#   bench/running.sh [title|hunt|sleep [SECONDS]]    the hunt for a minute, unless told otherwise
# The player is the veteran, with six skills, the pet and AUTO. The sleep screen measures his kills for 900 seconds.
set -euo pipefail
source "$(dirname "$0")/../scripts/usage.sh"
expect '@(|title|hunt|sleep)' "${1-}"
cd "$(dirname "$0")/.."
source bench/screen.sh
screen=${1:-hunt}
seconds=${2:-60}
samples=10
seconds_to_title=8
seconds_to_stage=3

click() { xdotool mousemove "$1" "$2" sleep 0.1 mousedown 1 sleep 0.1 mouseup 1; }

# He leaves just now, so that no reward for the time away greets him.
build/drive --data "$folder/gateward" >/dev/null <<END
player tests/players/veteran.json
go BattleScene
run 3
key q
clock $(date +%FT%T)
close
END

build/gateward >"$folder/log" 2>&1 &
pid=$!
sleep $seconds_to_title
if [[ $screen != title ]]; then
    until grep -q UpdateLoadingBarClose "$folder/log"; do
        kill -0 $pid
        click 960 800
    done
    sleep $seconds_to_stage
    # The notice board would dim the fight.
    click 1400 110
    sleep 1
fi
if [[ $screen == sleep ]]; then
    click 1634 140
    sleep 1
fi

interval=$((seconds / samples))
first=$(processor_seconds $pid)
last=$first
for ((sample = 1; sample <= samples; ++sample)); do
    sleep $interval
    before=$last
    last=$(processor_seconds $pid)
    printf '%4d s: %s MB, %.1f %% of a core\n' $((sample * interval)) "$(megabytes $pid)" \
        "$(awk "BEGIN { print 100 * ($last - $before) / $interval }")"
done
kill $pid
wait $pid

# The program's last words are "3600 pictures in 60.0 s".
grep -o '[0-9]* pictures in [0-9.]*' "$folder/log" |
    awk -v share="$(awk "BEGIN { print ($last - $first) / ($samples * $interval) }")" '{ rate = $1 / $4
        printf "%.1f pictures a second, %.2f ms of processor time each\n", rate, 1000 * share / rate }'
