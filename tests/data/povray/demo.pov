//  Persistence of Vision Raytracer V3.5
//  World definition file.
//
//  Contains 1 lights, 0 materials and 3 primitives.
//
//  This file was generated for POV-Ray V3.5 by
//  Zelto V3.5 For Windows
//

//  Date : 03/09/2024    (09.03.2024)
//



/* // Scene Comment

This scene was created with Zelto V3.5 For Windows.

*/ // End Scene Comment

global_settings {
  adc_bailout 0.003922
  ambient_light <1.0,1.0,1.0>
  assumed_gamma 1.8
  hf_gray_16 off
  irid_wavelength <0.25,0.18,0.14>
  max_intersections 64
  max_trace_level 10
  number_of_waves 10
  noise_generator 2
  charset utf8
}

background { color <0.000,0.000,0.000> }

camera {  //  Camera Cam
  location  <      0.000,     -10.000,       0.000>
  sky       <    0.00000,     0.00000,     1.00000> // Use right handed-system 
  up        <        0.0,         0.0,         1.0> // Where Z is up
  right     <    1.39385,         0.0,         0.0> // Right Vector is adjusted to compensate for spherical (Zelto) vs. planar (POV-Ray) aspect ratio
  angle         60.00000    // Vertical      45.000
  look_at   <      0.000,       0.000,       0.000>
}

//
// *******  L I G H T S *******
//

light_source {   // Lamp
  <0.0, 0.0, 0.0>
  color rgb <1.000, 1.000, 1.000>
  translate  <5.0, -5.0, 10.0>
}


//
// ********  MATERIALS  *******
//

#include "demo.inc"


//
// ********  REFERENCED OBJECTS  *******
//



//
// ********  OBJECTS  *******
//

box { // Cube
  <-1, -1, -1>, <1, 1, 1>
  scale 2.0
  rotate -45.0*z
  translate  1.0*x
}


sphere { // Ball
  <0,0,0>,1
}




