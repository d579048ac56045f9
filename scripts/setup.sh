# Shared by ./run and ./test, which set $root to the top of the source tree.

# Installs the missing packages of packages.txt; asks for rights only then.
install_packages() {
    if ! command -v dpkg-query >/dev/null; then
        echo "This is no Debian system: see scripts/packages.txt for what has to be installed." >&2
        return
    fi
    local package installed missing=()
    installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p')
    for package in $(sed 's/#.*//' "$root/scripts/packages.txt"); do
        grep -qxF -- "$package" <<<"$installed" || missing+=("$package")
    done
    ((${#missing[@]})) || return 0

    echo "Installing ${missing[*]}"
    local apt=(env DEBIAN_FRONTEND=noninteractive apt-get -qq -o Acquire::Retries=3 -o DPkg::Lock::Timeout=300)
    if ((EUID != 0)); then
        if ! command -v sudo >/dev/null; then
            echo "Please run this as root, then try again: apt-get install ${missing[*]}" >&2
            exit 1
        fi
        apt=(sudo "${apt[@]}")
    fi
    "${apt[@]}" update || true
    "${apt[@]}" install -y --no-install-recommends "${missing[@]}" >/dev/null
}

# build <preset> [arguments of cmake --build]
build() {
    local preset=$1
    shift
    (
        cd "$root"
        [[ -f build/$preset/build.ninja ]] || cmake --preset "$preset" --log-level=WARNING >/dev/null
        cmake --build --preset "$preset" "$@"
    )
}
