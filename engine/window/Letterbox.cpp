/*
 * Keeps a framebuffer for the picture and copies it to the middle of the window; its OpenGL
 * objects are made anew when the context number changes.
 */
#include "engine/window/Letterbox.h"

#include <epoxy/gl.h>

unsigned Letterbox::Frame(Vector2 picture, int context) {
  if (m_Context != context) {
    m_Context = context;
    // The new renderbuffer has no storage yet, so the size check below must fail.
    m_Size = Vector2(0);
    glGenFramebuffers(1, &m_Frame);
    glGenRenderbuffers(1, &m_Pixels);
  }
  if (m_Size != picture) {
    m_Size = picture;
    glBindRenderbuffer(GL_RENDERBUFFER, m_Pixels);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, int(picture.x), int(picture.y));
    glBindFramebuffer(GL_FRAMEBUFFER, m_Frame);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, m_Pixels);
  }
  return m_Frame;
}

void Letterbox::Show(Vector2 window) const {
  // A picture of 600 by 450 in a window of 600 by 900 goes from (0, 225) to (600, 675).
  const glm::ivec2 size(m_Size), low(glm::floor((window - m_Size) / 2.0f)), high = low + size;
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, m_Frame);
  glBlitFramebuffer(0, 0, size.x, size.y, low.x, low.y, high.x, high.y, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
}
