#pragma once

// The part of an object's information that is peculiar to its kind. The caller's block must be that of the kind.

namespace zelto {

class Object;
class PluginHost;

/// False when the size that the block tells is too small for the object's kind.
bool FitsBlock(const Object& object, const void* block);
void GetTypeBlock(PluginHost& host, Object& object, void* block);
/// Answers a result code. A block that is refused leaves the object as it was.
int SetTypeBlock(PluginHost& host, Object& object, void* block);

} // namespace zelto
