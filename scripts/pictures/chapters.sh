# The pictures of the manual's chapters, and the README's.

scenes=$build/share/zelto/MDL

start "$scenes/Chess.mdl"
point 750 650
picture panes
point 750 250 && press b && press w && press alt+s
picture browser 900x560+380+111
press alt+F9 && await "Rendering Options"
picture render-options 464x618+398+100

start "$scenes/Lamp.mdl"
press ctrl+shift+t F9 && await_render lamp
# Without the path in the status bar.
import -window root -crop 1280x856+0+18 +repage -strip "$root/docs/window.png"

# A cube becomes a mesh, gets an arm, and is rounded.
start
press ctrl+n
click 745 93 && fill 1060 256 7 -6 4 && fill 1060 334 0 -1 0 && click 1023 644
click 28 93 && press ctrl+shift+m && press alt+e
for pane in "250 250" "750 250" "250 650"; do
    point $pane && press shift+f && xdotool click --repeat 9 --delay 50 5 && rest
done
holding shift click 260 295
press e && drag 250 700 250 790
fill 1130 471 2 # Subdiv. Level
picture mesh
