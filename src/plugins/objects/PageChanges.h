#pragma once

#include <cstdint>
#include <functional>

namespace zelto {

class EditSession;
class Object;

/// Lets `tellPlugin` pass on what the user did on an object's page, and does what the bits of its answer ask for.
void ApplyPageChanges(EditSession& session, Object& object, const std::function<intptr_t()>& tellPlugin);

} // namespace zelto
