# Shared by ./run, ./test and .ci/run, which set $root to the top of the source tree.

# install_packages [--all [more packages]]: installs the missing packages of packages.txt, and asks for rights only
# then. Without --all it stops at the section that only ./test reads.
install_packages() {
    if ! command -v dpkg-query >/dev/null; then
        echo "This is no Debian system: see scripts/packages.txt for what has to be installed." >&2
        return
    fi
    local package installed missing=() stop='/^# Only \.\/test/q'
    [[ ${1:-} != --all ]] || stop=
    # A newer release may have merged one package into another, which then only provides it.
    installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}, ${Provides}\n' | sed -n 's/^installed //p' |
        tr ', ' '\n\n')
    for package in $(sed -e "$stop" "$root/scripts/packages.txt" | sed 's/#.*//') "${@:2}"; do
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

# configure <preset> [arguments of cmake]
configure() {
    (cd "$root" && cmake --preset "$@" --log-level=WARNING >/dev/null)
}

# build <preset> [arguments of cmake --build]
build() {
    local preset=$1
    shift
    (
        cd "$root"
        [[ -f build/$preset/build.ninja ]] || configure "$preset"
        cmake --build --preset "$preset" "$@"
    )
}
