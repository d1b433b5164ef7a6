# expect PATTERN ARGUMENT
# If the argument is another, prints the remarks at the script's top, which tell how it is used, and ends the script.
expect() {
    [[ $2 != $1 ]] || return 0
    [[ $2 == --help ]] || echo "There is no \"$2\" here."
    sed -n '2,/^[^#]/s/^# //p' "$0"
    [[ $2 == --help ]]
    exit
}
