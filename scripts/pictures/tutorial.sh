# The steps of assets/home/help/tutorial.html, section by section. Change the two together.

declare -A buttons=([Cube]=28 [Sphere]=59 [Cylinder]=245 [CSG]=407 [RotationalSweep]=476 [AreaLight]=607 [Camera]=745)
declare -A libraries=([Glass]=251 [Woods]=341)
declare -A shelf_places=([ClearGlass]=226 [GreenBottleGlass]=248 [Ruby]=270 [Walnut]=270 [Cork]=380)
declare -A starting_points=([Plain]=394 [Glossy]=420 [Bumps]=550)
editor=1202x744+40+100

# create <kind> <name>
create() {
    click "${buttons[$1]}" 93
    press F2 && await Name && write "$2" && press Return && await Zelto
}
scale() { fill 1060 281 "$@"; }
translate() { fill 1060 401 "$@"; }
wheel() { point 1010 470 && xdotool click --repeat 12 --delay 20 "$1" && rest; }
scroll_down() { wheel 5; }
scroll_up() { wheel 4; }
# Target, Refraction, and not Collect.
throw_caustics() { scroll_down && click 1023 806 && click 1023 832 && click 1149 832 && scroll_up; }

open_editor() { press F8 && await Materials; }
assign() { click 1157 470; }
close_editor() { click 1157 530 && await Zelto; }
# choose <library> <material>
choose() { open_editor && click 107 "${libraries[$1]}" && click 315 "${shelf_places[$2]}"; }
give() { choose "$@" && assign && close_editor; }
# mix <name> <starting point> <red> <green> <blue>
mix() {
    open_editor
    click 1004 470 && await "Create Material"
    write "$1" && click 560 "${starting_points[$2]}" && click 724 650 && await Materials
    press Down Down Down # its solid color
    fill 865 260 "$3" && fill 865 287 "$4" && fill 865 314 "$5"
}

picture_width() { press alt+F9 && await "Rendering Options" && fill 610 222 "$1" && await Zelto; }

# The pixel of "x,z" in the Front pane, as `draw_profile` frames it. For the axis it aims a little beyond.
pixel() { awk -F, '{ printf "%.0f %.0f", 501 + 135.7 * $1 - ($1 == 0 ? 3 : 0), 700 - 135.7 * $2 }' <<<"$1"; }
middle() { echo $((($1 + $3) / 2)) $((($2 + $4) / 2)); }

# draw_profile <x,z ...>: gives the new rotational sweep these nodes.
draw_profile() {
    local nodes=("$@") last=$(($# - 1)) i new
    press alt+e
    point 250 250 && press w && press shift+f
    for i in {1..6}; do click 501 493 5; done
    holding ctrl drag 300 493 300 700
    drag $(pixel 1,-1) $(pixel "${nodes[0]}")
    drag $(pixel 2,-0.5) $(pixel "${nodes[1]}")
    drag $(pixel 1,1) $(pixel "${nodes[last]}")
    drag $(pixel 2,0.5) $(pixel "${nodes[last - 1]}")
    for ((i = 2; i < last - 1; ++i)); do
        new=$(middle $(pixel "${nodes[i - 1]}") $(pixel "${nodes[last - 1]}"))
        press Insert && click $new
        drag $new $(pixel "${nodes[i]}")
    done
    click 1190 195 && press c Return # Cubic
}
leave_profile() { point 250 250 && press w && press alt+m; }

# A camera
start
press ctrl+n
click "${buttons[Camera]}" 93
fill 1060 256 1 -13 4.8
fill 1060 334 0.2 0 1.65
fill 1170 412 32
click 1023 644 # Hide Viewing Frustrum

# The table
create Cube Table && scale 6 2.6 0.2 && translate 0 0.4 -0.2
for pane in "250 250" "750 250" "250 650"; do point $pane && press shift+f; done
picture tutorial-table
choose Woods Walnut
picture tutorial-walnut $editor
assign && close_editor
press ctrl+shift+t

# The bottle
create RotationalSweep Bottle
draw_profile 0,0.2 0,0.05 0.45,0.03 0.55,0.2 0.55,0.8 0.55,1.9 0.5,2.45 0.25,2.9 0.2,3.3 0.2,3.8 0,3.9 0,3.7
picture tutorial-bottle 880x763+400+111
leave_profile && translate -0.9 1.2 0 && give Glass GreenBottleGlass && throw_caustics
create Cylinder Cork && scale 0.14 0.14 0.45 && translate -0.9 1.2 3.7 && give Woods Cork
create Cylinder Label && scale 0.6 0.6 1 && translate -0.9 1.2 0.9
click 1023 529 # Open Cylinder
mix Paper Plain 0.85 0.78 0.6 && assign && close_editor

# Glass, wine and bowl
create RotationalSweep Glass
draw_profile 0,0.15 0,0.02 0.48,0.03 0.15,0.12 0.05,0.3 0.05,0.85 0.15,1.08 0.5,1.35 0.6,1.8 0.5,2.4 0.55,1.8 \
    0.45,1.4 0,1.15 0,1.3
picture tutorial-glass 280x400+361+330
leave_profile && translate -2 -0.8 0 && give Glass ClearGlass && throw_caustics
create RotationalSweep Wine
draw_profile 0,1.3 0,1.13 0.47,1.39 0.56,1.7 0.53,1.78 0.35,1.78 0,1.78 0,1.65
picture tutorial-wine 280x400+361+330
leave_profile && translate -2 -0.8 0 && give Glass Ruby && throw_caustics
create RotationalSweep Bowl
draw_profile 0,-0.15 0,0 0.55,0 0.6,0.15 1.1,0.45 1.45,1 1.35,1 1,0.5 0,0.25 0,0.4
picture tutorial-bowl 440x200+281+530
leave_profile && translate 1.4 0.4 0
mix Porcelain Glossy 0.88 0.87 0.82 && assign && close_editor

# Oranges, and a ball of glass
create Sphere Orange && scale 0.5 0.5 0.47 && translate 0.85 0.15 0.98
mix Peel Bumps 1 0.48 0.04
click 400 732 && fill 760 253 0.15 # its bumps
assign
press F9 && sleep 10
picture tutorial-peel $editor
close_editor
for place in "1.8 0 0.98" "1.5 0.95 0.98" "1.4 0.35 1.72" "2.3 -1.3 0.47"; do
    press ctrl+d && await Duplicate && press Return && await Zelto && translate $place
done
create Sphere Ball && scale 0.35 0.35 0.35 && translate 0 0 0.36
drag 150 750 139 805
open_editor && click 330 314 && assign && close_editor # the scene's Clear Glass
throw_caustics
picture tutorial-things

# The room and the sun
create Cube Walls && scale 10.2 10.2 10.2 && translate 0 -7 2
create Cube Inside && scale 10 10 10 && translate 0 -7 2
create Cube Opening && scale 1 3.2 3.6 && translate -10 -4.5 7.5
create CSG Room
click 1170 529 && press d Return # Difference
click 1076 699 && await "Add subobjects"
for member in Walls Inside Opening; do
    write $member && press Return && sleep 1
done
picture tutorial-room 880x763+400+111
press Escape && await Zelto
mix Plaster Plain 0.3 0.37 0.38 && assign && close_editor
create AreaLight Sun && translate -30 -14 20
scroll_down && fill 1210 367 0.92 && fill 1210 394 0.78 && fill 1210 421 2

# The first picture, and the last
picture_width 480
press F9 && await Save && write MyStillLife && press Return
await_render mystilllife
picture tutorial-first 1280x856+0+18 # without the path in the status bar
click 597 56 && await "Scene Settings"
click 700 322 && press ctrl+a && write 0.02
click 713 170 && click 374 201 && click 700 468 && press ctrl+a 1
click 790 170 && click 374 201 && fill 700 251 0.02
await Zelto
picture_width 640
rm "$home/POVSCN/mystilllife.png"
press F9 && await_render mystilllife
convert "$home/POVSCN/mystilllife.png" -strip -sampling-factor 1x1 -quality 88 "$pictures/tutorial-done.jpg"
