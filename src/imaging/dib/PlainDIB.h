#pragma once

namespace zelto {

struct PackedDIB;

/// Unpacks run-length data, gives bit-field pixels 32 plain bits, and turns rows that come top first, so that the
/// header `IsPlain` and the pixels are just as many as it tells. False for other forms, and for data that end early.
bool MakePlain(PackedDIB& dib);

} // namespace zelto
