#pragma once

// What reader and writer of the scene file agree on. docs/scene-file.md tells the whole layout.

#include <cstddef>
#include <string_view>

namespace zelto::mdl {

constexpr std::string_view kMagic = "MDL";
constexpr char kSceneKind = 'X';
constexpr char kObjectKind = 'Y';
constexpr int kHeaderBytes = 6;

constexpr int kTagBytes = 4;
constexpr std::string_view kInfo = "INFO";
constexpr std::string_view kPreview = "PREV";
constexpr std::string_view kPluginRequirements = "PLUG";
constexpr std::string_view kSettings = "SETT";
constexpr std::string_view kCameras = "CAMS";
constexpr std::string_view kObjects = "OBJS";
constexpr std::string_view kMaterials = "MATS";
constexpr std::string_view kLayers = "LAYR";
constexpr std::string_view kPluginData = "DATA";
constexpr std::string_view kView = "VIEW";
constexpr std::string_view kEnd = "END ";

constexpr int kPluginRequirementsVersion = 49;
constexpr int kPluginDataVersion = 54;

constexpr size_t kMaxStringBytes = 254;
constexpr int kMaxWord = 0xffff;
/// Of groups within groups.
constexpr int kMaxNesting = 1000;
/// Of the objects that references show. POV-Ray keeps each in memory, and every walk over the scene meets each.
constexpr double kMaxReferenceCopies = 10e6;

} // namespace zelto::mdl
