#pragma once

#include "controls/HelpTopic.h"

#include <span>

namespace zelto {

/// Where a topic stands in the folder "help".
struct HelpPlace {
    HelpTopic topic;
    const char* page;
    const char* anchor; ///< Empty for the top of the page.
};

/// The top of the index for a topic that has no row.
const HelpPlace& HelpPlaceOf(HelpTopic topic);

// ---- Called by no program so far.

std::span<const HelpPlace> HelpPlaces();

} // namespace zelto
