/*
 * Draws into a texture through a framebuffer that Begin makes once for each drawing context. Fill
 * joins the steps: it begins the texture, clears it and covers it with another one through a
 * material.
 */
#include "engine/render/pictures/DrawnTexture.h"

#include <epoxy/gl.h>

#include "engine/render/Batch.h"
#include "engine/window/Window.h"

DrawnTexture::~DrawnTexture() {
  // A framebuffer's number counts only in the context that made it; in a newer one it could belong
  // to something else.
  if (m_Frame && m_FrameContext == Window::Context()) glDeleteFramebuffers(1, &m_Frame);
}

void DrawnTexture::Fit(std::shared_ptr<DrawnTexture>& texture, Vector2 size) {
  if (!texture || texture->Size() != size) texture = std::make_shared<DrawnTexture>(size);
}

void DrawnTexture::Begin() const {
  if (!Window::Context()) return;
  if (m_FrameContext != Window::Context()) {
    m_FrameContext = Window::Context();
    // Creates the texture in this context and so sets m_Handle, which is attached to the
    // framebuffer below.
    Bind(0);
    glGenFramebuffers(1, &m_Frame);
    glBindFramebuffer(GL_FRAMEBUFFER, m_Frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_Handle, 0);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, m_Frame);
  glViewport(0, 0, Width(), Height());
}

void DrawnTexture::BeginWindow() {
  if (!Window::Context()) return;
  const Vector2 size = Window::Size();
  glBindFramebuffer(GL_FRAMEBUFFER, Window::Frame());
  glViewport(0, 0, int(size.x), int(size.y));
}

void DrawnTexture::Clear(Color color) {
  if (!Window::Context()) return;
  // Colours are kept multiplied by their alpha: white at alpha 0.5 clears to 0.5 in all four
  // channels.
  glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
  glClear(GL_COLOR_BUFFER_BIT);
}

void DrawnTexture::Fill(const Texture& from, const Material& material) const {
  static Batch batch;
  Begin();
  Clear({0, 0, 0, 0});
  batch.Cover(from, &material);
  batch.Flush();
}
