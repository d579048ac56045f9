#pragma once

#include "model/file/udo/UdoDefinition.h"

namespace zelto {

class Progress;
class UdoLines;

/// Reads the definition on whose first section `lines` stands. No count in the file is trusted.
UdoDefinition ReadUdoDefinition(UdoLines& lines, Progress& progress);

} // namespace zelto
