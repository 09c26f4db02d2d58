/**
 * Prints a PDF through a hidden frame that loads it from an object URL, and lets go of both
 * together, after a minute or at once on an error.
 */
const dialogTime = 60_000

/** Unused so far: opens the system's print dialogue for a PDF. */
export function printPdfBlob(blob: Blob): void {
  if (typeof window === 'undefined' || typeof document === 'undefined') return
  if (!(blob instanceof Blob)) throw new TypeError('printPdfBlob: a PDF Blob is required')

  const address = URL.createObjectURL(blob)
  const frame = document.createElement('iframe')
  frame.style.cssText = 'position:fixed;right:0;bottom:0;width:0;height:0;border:0;visibility:hidden;'
  frame.setAttribute('aria-hidden', 'true')
  frame.src = address

  let isReleased = false
  const release = () => {
    // Several paths lead here; only the first does anything.
    if (isReleased) return
    isReleased = true
    URL.revokeObjectURL(address)
    frame.remove()
  }
  frame.onload = () => {
    try {
      frame.contentWindow?.focus()
      frame.contentWindow?.print()
    } catch (error) {
      release()
      throw error
    }
    setTimeout(release, dialogTime) // the open dialogue still reads the frame
  }
  frame.onerror = release
  // Appending starts the load, so the handlers are set before.
  document.body.append(frame)
}
