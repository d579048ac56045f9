#pragma once

namespace zelto {

/// What becomes of the sides between triangles of one flat part where that is flush with one of the other operand.
enum class FlatParts {
    Whole,   ///< They don't cut the other. Only the outlines do.
    Divided, ///< They cut it, too.
};

} // namespace zelto
