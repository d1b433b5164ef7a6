# What ./play and ./test share. Sourced from the project's root folder.

install_packages() {
    local installed missing
    installed=$(xargs dpkg-query --show --showformat='${db:Status-Status} ${Package}\n' <packages.txt 2>/dev/null |
        sed -n 's/^installed //p' || true)
    mapfile -t missing < <(grep -vxF -e "$installed" packages.txt)
    ((${#missing[@]})) || return 0

    echo "Installing ${missing[*]}"
    local as_root=()
    ((EUID == 0)) || as_root=(sudo)
    "${as_root[@]}" apt-get update
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install --yes --no-install-recommends "${missing[@]}"
}

# build PRESET [TARGET...]
build() {
    local preset=$1 folder=build
    shift
    [[ $preset == release ]] || folder=build/$preset
    [[ -f $folder/build.ninja ]] || cmake --preset "$preset"
    ninja -C "$folder" "$@"
}
