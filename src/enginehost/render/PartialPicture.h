#pragma once

class QRect;
class QString;

namespace zelto {

/// Completes a picture of which only `part` was rendered with the pixels of an older one. Both are files as povray
/// writes them, of type PNG, TGA, BMP or PPM; 16 bits and transparency stay, whichever of the two has them. False, and
/// nothing has changed, when there is no older one of that type and size.
bool CompletePicture(const QString& picture, const QRect& part, const QString& older);

} // namespace zelto
