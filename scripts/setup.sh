# What ./play and ./test share. Sourced from the project's root folder.

install_packages() {
    local installed missing
    installed=$(xargs dpkg-query --show --showformat='${db:Status-Status} ${Package}\n' <packages.txt 2>/dev/null |
        sed -n 's/^installed //p' || true)
    mapfile -t missing < <(grep -vxF -e "$installed" packages.txt)
    ((${#missing[@]})) || return 0

    echo "Installing ${missing[*]}"
    local command="apt-get update && apt-get install --yes --no-install-recommends ${missing[*]}" as_root=(sudo)
    ((EUID)) || as_root=()
    if ! "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive bash -c "$command"; then
        printf 'That failed. Run this line as root, and then start again:\n%s\n' "$command"
        exit 1
    fi
}

# build PRESET [TARGET...]
build() {
    local preset=$1 folder=build
    shift
    [[ $preset == release ]] || folder=build/$preset
    [[ -f $folder/build.ninja ]] || cmake --preset "$preset"
    ninja -C "$folder" "$@"
}
