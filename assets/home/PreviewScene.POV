// The stage for previews of materials; z is up. The material stands before this text, as PreviewTexture.
// Behind it come Floor, Backdrop and one of the Preview objects. For an object of your own, declare
// PreviewName here and add Name to [PreviewObjects] in Zelto.INI.

global_settings { irid_wavelength <0.25, 0.18, 0.14> max_trace_level 10 }

camera {
  location <2.2, -5.4, 2.3>
  sky z
  up z
  right x
  angle 24
  look_at <0, 0, -0.04>
}

light_source { <-4, -7, 9> rgb <1.15, 1.1, 1.02> }
light_source { <8, -4, 3> rgb <0.36, 0.39, 0.45> shadowless }

// Light above and darker towards the horizon, so that mirrors have something to show.
sky_sphere {
  pigment {
    gradient z
    color_map {
      [0.35 rgb 0.22]
      [0.5 rgb <0.4, 0.42, 0.46>]
      [0.62 rgb <0.78, 0.84, 0.95>]
      [0.85 rgb 1]
    }
    scale 2.02
    translate -1.01 * z
  }
}

#declare Floor = plane {
  z, -1.001
  hollow
  pigment { checker rgb 0.8, rgb 0.42 scale 0.7 }
  finish { ambient 0.25 diffuse 0.6 }
}

#declare Backdrop = box {
  <-7, 2, -1.1>, <5, 2.1, 2.2>
  pigment {
    gradient x
    color_map { [0.5 rgb <0.8, 0.82, 0.85>] [0.5 rgb <0.58, 0.62, 0.68>] }
    scale 0.7
  }
  finish { ambient 0.3 diffuse 0.6 }
}

// All are hollow, so that media show.
#declare PreviewSphere = sphere { 0, 1 hollow material { PreviewTexture } }
#declare PreviewCube = box { -0.72, 0.72 hollow material { PreviewTexture } translate -0.2 * z }
#declare PreviewCylinder = cylinder { -0.85 * z, 0.85 * z, 0.8 hollow material { PreviewTexture } translate -0.14 * z }
#declare PreviewTorus = torus { 0.72, 0.33 rotate 55 * x hollow material { PreviewTexture } translate -0.06 * z }
#declare PreviewPlane = box { <-0.98, -0.98, -0.02>, <0.98, 0.98, 0> hollow material { PreviewTexture } rotate <50, 0, 22> }
