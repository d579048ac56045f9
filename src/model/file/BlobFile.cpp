#include "model/file/BlobFile.h"

#include "foundation/files/Stream.h"
#include "model/objects/primitives/Blob.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

namespace zelto {

namespace {

struct BlobDescription {
    double threshold;
    bool sturm;
    std::vector<BlobComponent> components;
};

bool ReadNumber(Stream& stream, double& number)
{
    std::string token;
    if (!stream.ReadStr(token))
        return false;
    std::ranges::replace(token, ',', '.');
    const char* end = token.data() + token.size();
    const auto parsed = std::from_chars(token.data() + token.starts_with('+'), end, number);
    return parsed.ec == std::errc() && parsed.ptr == end && std::isfinite(number);
}

bool ReadPoint(Stream& stream, Vector3& point)
{
    return ReadNumber(stream, point.x) && ReadNumber(stream, point.y) && ReadNumber(stream, point.z);
}

bool ReadComponent(Stream& stream, BlobComponent::Kind kind, BlobComponent& component)
{
    component.kind = kind;
    return ReadPoint(stream, component.start) &&
           (kind == BlobComponent::Kind::Sphere || ReadPoint(stream, component.end)) &&
           ReadNumber(stream, component.radius) && ReadNumber(stream, component.strength) && component.radius > 0.0;
}

bool ReadStatement(Stream& stream, BlobDescription& description)
{
    std::string keyword;
    stream.ReadUpperStr(keyword);
    if (keyword == "THRESHOLD")
        return ReadNumber(stream, description.threshold);
    if (keyword == "SPHERE")
        return ReadComponent(stream, BlobComponent::Kind::Sphere, description.components.emplace_back());
    if (keyword == "CYLINDER")
        return ReadComponent(stream, BlobComponent::Kind::Cylinder, description.components.emplace_back());
    double sturm = 0.0;
    if (keyword != "STURM" || !ReadNumber(stream, sturm))
        return false;
    description.sturm = sturm != 0.0;
    return true;
}

} // namespace

bool ReadBlobSection(Blob& blob, std::string_view path, std::string* problem)
{
    const auto fail = [problem](const std::string& reason) {
        if (problem)
            *problem = reason;
        return false;
    };
    Stream stream;
    if (!stream.Open(path, StreamMode::Read))
        return fail("The file cannot be opened.");
    if (!stream.FindSection("Blob"))
        return fail("The file has no section [Blob].");

    BlobDescription description{blob.GetThreshold(), blob.GetSturm(), {}};
    while (stream.ReadLine(true) && !stream.AtSection()) {
        if (!ReadStatement(stream, description))
            return fail(fmt::format("Line {} of the file cannot be read.", stream.GetLineNumber()));
    }
    if (description.components.empty())
        return fail("The blob in the file has no components.");

    blob.SetThreshold(description.threshold);
    blob.SetSturm(description.sturm);
    blob.RemoveAllComponents();
    for (const BlobComponent& component : description.components) {
        if (component.kind == BlobComponent::Kind::Sphere)
            blob.AddSphere(component.strength, component.start, component.radius);
        else
            blob.AddCylinder(component.strength, component.start, component.end, component.radius);
    }
    blob.InitWire();
    return true;
}

} // namespace zelto
