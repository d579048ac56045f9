; Two solids of POV-Ray's own "shapes2.inc". The vertices lie where the include file has them, with y up;
; the transformations stand the solids upright, side by side.

; "shapes2.inc" builds on this one, but does not include it.
INCLUDEFILE 'shapes_old.inc'
INCLUDEFILE 'shapes2.inc'
VERSION 1

[Tetrahedron:Vertices]
4
0 3 0
0 -1 2.828427
2.44949 -1 -1.414214
-2.44949 -1 -1.414214

[Tetrahedron:Edges]
6
0 1
0 2
0 3
1 2
1 3
2 3

[Tetrahedron:Faces]
4
0 1 2
0 3 1
0 2 3
1 3 2

[Tetrahedron:Transforms]
SCALE 0.6 0.6 0.6
ROT -90 0 0
TRANS -1.6 0 0.6

[Tetrahedron:Colors]
RGB 220 130 40

[Octahedron:Vertices]
6
0 1.732051 0
0 -1.732051 0
1.224745 0 1.224745
1.224745 0 -1.224745
-1.224745 0 -1.224745
-1.224745 0 1.224745

[Octahedron:Edges]
12
0 2
0 3
0 4
0 5
1 2
1 3
1 4
1 5
2 3
2 5
3 4
4 5

[Octahedron:Faces]
8
0 2 3
0 3 4
0 4 5
0 5 2
1 3 2
1 4 3
1 5 4
1 2 5

[Octahedron:Transforms]
SCALE 0.7 0.7 0.7
ROT -90 0 0
TRANS 1.6 0 1.2

[Octahedron:Colors]
RGB 60 160 220
