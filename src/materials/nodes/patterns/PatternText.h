#pragma once

#include "materials/nodes/NodeValues.h"

#include <string_view>

namespace zelto {

class CTextStream;

/// Whether a normal with this pattern is written with its bump depth.
bool TakesBumpDepth(PatternType type);

/// The lines that name a pattern and its parameters; nothing for an unknown one.
void WritePatternText(CTextStream& out, int indent, const PatternValues& values, bool withBumpDepth,
                      std::string_view quotedDensityFile);

} // namespace zelto
