#!/usr/bin/env bash
# scripts/gallery-pictures.sh [build folder] [name ...]
# Renders the shipped scenes with the built program, and renews their pictures in the help. The next build makes
# the scenes' thumbnails from them. Needs ImageMagick.
set -euo pipefail
root=$(dirname "$(dirname "$(readlink -f "$0")")")
build=$(readlink -f "${1:-$root/build/release}")
pictures=$root/assets/home/help/pictures

declare -A scenes=([start]=ZeltoStart [still-life]=StillLife [chess]=Chess [landscape]=Landscape [lamp]=Lamp
                   [title]=Title)
names=("${@:2}")
((${#names[@]})) || names=("${!scenes[@]}")

# A home of its own, so that the settings are those of a new user.
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
export XDG_CONFIG_HOME=$work/config XDG_DATA_HOME=$work/data XDG_RUNTIME_DIR=$work
mkdir -p "$pictures"

for name in "${names[@]}"; do
    QT_QPA_PLATFORM=xcb xvfb-run --auto-servernum --server-args="-screen 0 1600x1000x24 -dpi 96" \
        "$build/ZeltoWin" --pictures "$work" "$build/share/zelto/MDL/${scenes[$name]}.mdl" >/dev/null
    convert "$work/render.png" -strip -sampling-factor 1x1 -quality 90 -define jpeg:extent=115kb "$pictures/gallery-$name.jpg"
    echo "$pictures/gallery-$name.jpg"
done
