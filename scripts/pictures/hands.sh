# Mouse and keys for the window of the process $program. Places are pixels of a 1280 x 900 screen that it fills.

# Returns when the program has had nothing to do for a moment.
rest() {
    local before now=0 state
    while true; do
        before=$now
        read -r now _ <"/proc/$program/schedstat" # nanoseconds of work
        read -r _ _ state _ <"/proc/$program/stat"
        [[ $state != S ]] || ((now - before > 1500000)) || return 0
        sleep 0.12
    done
}

press() { xdotool key "$@" && rest; }
write() { xdotool type -- "$1" && rest; }
point() { xdotool mousemove "$1" "$2"; }
click() { xdotool mousemove "$1" "$2" click "${3:-1}" && rest; }

# drag x y x y
drag() {
    xdotool mousemove "$1" "$2" mousedown 1 sleep 0.1 mousemove $((($1 + $3) / 2)) $((($2 + $4) / 2)) sleep 0.1 \
        mousemove "$3" "$4" sleep 0.1 mouseup 1
    rest
}

# holding <key> <command ...>
holding() {
    xdotool keydown "$1"
    "${@:2}"
    xdotool keyup "$1"
}

# fill x y <value ...>: types into the field there, and into those that Tab leads to.
fill() {
    click "$1" "$2"
    xdotool key ctrl+a
    write "$(IFS=$'\t' && echo "${*:3}")"
    press Return
}

# await <title> [tenths of a second]: until such a window has the keyboard.
await() {
    local tries=${2:-150}
    until [[ $(xdotool getactivewindow getwindowname 2>/dev/null) == *"$1"* ]]; do
        ((--tries)) || { echo "The window \"$1\" did not come." >&2 && return 1; }
        sleep 0.1
    done
    rest
}
