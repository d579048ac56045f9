#include "renderer/java/JavaCall.h"

using namespace vextral::java;

PLAIN_NATIVE(CreateLight, 1);
PLAIN_NATIVE(CreateDirectionalLight, 1);
PLAIN_NATIVE(CreateSpotLight, 1);
PLAIN_NATIVE(CreateAreaLight, 1);
PLAIN_NATIVE(SetLightLocation, 5);
PLAIN_NATIVE(SetDirectionalLight, 5);
PLAIN_NATIVE(SetSpotLightCoeffs, 8);
PLAIN_NATIVE(SetAreaLight, 6);
PLAIN_NATIVE(SetLightColor, 5);
PLAIN_NATIVE(SetLightCoeffs, 5);
PLAIN_NATIVE(ShowLight, 2);
PLAIN_NATIVE(HideLight, 2);
PLAIN_NATIVE(SetLightShadowing, 3);
PLAIN_NATIVE(SetLightVolumetric, 3);
PLAIN_NATIVE(SetLightAttenuated, 3);
PLAIN_NATIVE(ScaleAllLights, 4);
