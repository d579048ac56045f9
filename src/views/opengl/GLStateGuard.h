#pragma once

namespace zelto {

/// Puts the state of the current context back as it was, whatever foreign code has done to it meanwhile.
class GLStateGuard {
public:
    GLStateGuard();
    ~GLStateGuard();
    GLStateGuard(const GLStateGuard&) = delete;
    GLStateGuard& operator=(const GLStateGuard&) = delete;

private:
    struct MatrixStack {
        unsigned mode;
        unsigned depthName;
        unsigned matrixName;
        int depth = 0;
        double top[16] = {};
    };

    MatrixStack m_stacks[3];
    int m_attributeDepth;
    int m_clientDepth;
    int m_program;
    int m_frameBuffer;
};

} // namespace zelto
