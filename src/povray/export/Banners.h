#pragma once

// Texts that both the scene file and the material include hold.

#include <string_view>

namespace zelto {

constexpr std::string_view kGeneratedBy = "//  This file was generated for POV-Ray V3.5 by\n"
                                          "//  Zelto V3.5 For Windows\n//\n\n";

} // namespace zelto
