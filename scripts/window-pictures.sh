#!/usr/bin/env bash
# scripts/window-pictures.sh [build folder] [tutorial|chapters ...]
# Renews the pictures of the window in the manual and the README: works the built program with mouse and keys on a
# display of its own. The steps are in scripts/pictures/. Look at the pictures afterwards: where a page's layout has
# changed, a click needs its new place. That of the render options shows where the build folder lies.
set -euo pipefail
root=$(dirname "$(dirname "$(readlink -f "$0")")")
build=$(readlink -f "${1:-$root/build/release}")
walks=("${@:2}")
((${#walks[@]})) || walks=(tutorial chapters)

if [[ ! ${ZELTO_OWN_DISPLAY:-} ]]; then
    source "$root/scripts/setup.sh"
    install_packages "" xdotool openbox imagemagick pngquant
    [[ -x $build/ZeltoWin ]] || build release --target modeller
    ZELTO_OWN_DISPLAY=1 exec xvfb-run --auto-servernum --server-args="-screen 0 1280x900x24 -dpi 96 -noreset" "$0" "$@"
fi

source "$root/scripts/pictures/hands.sh"
pictures=$root/assets/home/help/pictures
work=$(mktemp -d)
program=
# The first signal may only ask whether to save the scene.
quit() { kill "$program" && sleep 1 && kill "$program" || true; } 2>/dev/null
openbox >/dev/null 2>&1 &
trap 'quit; kill $(jobs -p) 2>/dev/null; wait; rm -rf "$work"' EXIT

# start [scene]: in a home of its own, so that the settings are those of a new user.
start() {
    [[ ! $program ]] || { quit && wait "$program"; } || true
    rm -rf "$work/config" "$work/.local"
    home=$work/.local/share/Harnwick/ZeltoWin
    XDG_CONFIG_HOME=$work/config XDG_DATA_HOME=$work/.local/share XDG_RUNTIME_DIR=$work QT_QPA_PLATFORM=xcb \
        "$build/ZeltoWin" "$@" &
    program=$!
    await "Tip of the Day" 600
    press Escape
    await Zelto
}

# picture <name> [area as WxH+X+Y]: no wider than the manual's pages.
picture() {
    sleep 0.5 && rest
    import -window root -crop "${2:-1280x882+0+18}" +repage -resize '880x>' png:- |
        pngquant --force --strip --output "$pictures/$1.png" -
    echo "$pictures/$1.png"
}

# await_render <picture's name>
await_render() {
    local seconds=1800
    until convert "$home/POVSCN/$1.png" null: 2>/dev/null; do
        ((--seconds)) || { echo "No picture of $1 came." >&2 && return 1; }
        sleep 1
    done
    sleep 2 && rest
}

for walk in "${walks[@]}"; do
    source "$root/scripts/pictures/$walk.sh"
done
