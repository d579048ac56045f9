#include "renderer/java/JavaCall.h"

using namespace vextral::java;

PLAIN_NATIVE(CreateClone, 2);
PLAIN_NATIVE(DeletePrim, 2);
PLAIN_NATIVE(DeleteAllPrims, 1);
PLAIN_NATIVE(TranslatePrim, 5);
PLAIN_NATIVE(RotatePrim, 5);
PLAIN_NATIVE(ScalePrim, 5);
PLAIN_NATIVE(TransformPrim, 3);
PLAIN_NATIVE(RemovePrimTransform, 2);
PLAIN_NATIVE(AlignTransforms, 3);
PLAIN_NATIVE(UpdatePrim, 2);
PLAIN_NATIVE(SetPrimTexture, 3);
PLAIN_NATIVE(GetPrimTexture, 2);
PLAIN_NATIVE(SetPrimColor, 5);
PLAIN_NATIVE(SetPrimUV, 4);
PLAIN_NATIVE(SetPrimImage, 3);
PLAIN_NATIVE(AddPrimImage, 3);
PLAIN_NATIVE(InvertPrim, 2);
PLAIN_NATIVE(ShowPrim, 2);
PLAIN_NATIVE(HidePrim, 2);
