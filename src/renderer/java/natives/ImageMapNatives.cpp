#include "renderer/java/JavaCall.h"

using namespace vextral::java;

PLAIN_NATIVE(CreateInternalImageMap, 3);
PLAIN_NATIVE(CreateImageMap, 4);
PLAIN_NATIVE(CreateImageMap2, 12);
PLAIN_NATIVE(SetImageMapInterpolation, 3);
PLAIN_NATIVE(SetImageMapExtents, 6);
PLAIN_NATIVE(SetImageMapPixel, 8);
PLAIN_NATIVE(GetImageMapBits, 2);
PLAIN_NATIVE(DeleteImageMap, 2);
