# What the measuring scripts share: a screen without a graphics card, which a window of 1920 x 1080 doesn't quite fill, or the
# game would make it smaller, and a data folder to throw away.

type Xvfb xdotool >/dev/null # Stops the script, and says which is missing.
exec {display}< <(echo $BASHPID; exec Xvfb -noreset -displayfd 1 -screen 0 1922x1082x24 2>/dev/null)
read -r -u "$display" server
read -r -u "$display" number
folder=$(mktemp -d)
trap 'kill $(jobs -p) "$server" 2>/dev/null; rm -rf "$folder"' EXIT
export DISPLAY=:$number XDG_DATA_HOME=$folder SDL_AUDIODRIVER=dummy

forget_player() {
    rm -rf "${folder:?}/gateward"
    mkdir "$folder/gateward"
    echo '{"width": 1920, "height": 1080}' >"$folder/gateward/window.json"
}
forget_player

# megabytes PID    its own memory, without the mapped files, whose pages the system can take back at any time
megabytes() {
    awk '$1 == "VmRSS:" { all = $2 } $1 == "RssFile:" { files = $2 } END { printf "%.1f", (all - files) / 1024 }' "/proc/$1/status"
}

# processor_seconds PID
processor_seconds() { awk -v hertz="$(getconf CLK_TCK)" '{ print ($14 + $15) / hertz }' "/proc/$1/stat"; }
