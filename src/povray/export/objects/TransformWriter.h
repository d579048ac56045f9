#pragma once

// The modeller turns the other way round than POV-Ray, so angles change their sign in the text.

namespace zelto {

class BaseObject;
class PovText;
class TextureLink;

/// The own scale, rotation and translation, each only when it does something.
void WriteForwardTransform(PovText& out, const BaseObject& item);
/// The same for the place of a material.
void WriteMaterialTransform(PovText& out, const TextureLink& link);
/// What takes the own transformation back, and after it an object's local coordinate system.
void WritePovTransform(PovText& out, const BaseObject& item);

} // namespace zelto
