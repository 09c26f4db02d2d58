import { limits } from '../limits'

/** The frame of a JPEG says its size. Before it stand parts of any length, such as the camera's notes. */
function countInJpeg(view: DataView): number {
  let at = 2
  while (view.getUint8(at) === 0xff) {
    const kind = view.getUint8(at + 1)
    const isFrame = kind >= 0xc0 && kind <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(kind)
    if (isFrame) return view.getUint16(at + 5) * view.getUint16(at + 7)
    at += 2 + view.getUint16(at + 2)
  }
  return 0
}

function countInWebp(view: DataView): number {
  const kind = view.getUint32(12)
  if (kind === 0x56503820) return (view.getUint16(26, true) & 0x3fff) * (view.getUint16(28, true) & 0x3fff)
  if (kind === 0x5650384c) {
    const sizes = view.getUint32(21, true)
    return ((sizes & 0x3fff) + 1) * (((sizes >>> 14) & 0x3fff) + 1)
  }
  const side = (at: number) => (view.getUint32(at, true) & 0xffffff) + 1
  return kind === 0x56503858 ? side(24) * side(27) : 0
}

/**
 * How many pixels the head of a picture promises, given as a data address; 0 for what is no PNG, JPEG or WebP. A few
 * kilobytes may hold more than a machine can draw.
 */
export function countPixels(dataUrl: string): number {
  try {
    const bytes = Uint8Array.from(atob(dataUrl.slice(dataUrl.indexOf(',') + 1)), (letter) =>
      letter.charCodeAt(0),
    )
    const view = new DataView(bytes.buffer)
    const start = view.getUint32(0)
    if (start === 0x89504e47) return view.getUint32(16) * view.getUint32(20)
    if (start >>> 8 === 0xffd8ff) return countInJpeg(view)
    return start === 0x52494646 ? countInWebp(view) : 0
  } catch {
    return 0 // It ends before its size, or is no base64.
  }
}

/** Whether a data address is a picture that a PDF can take. */
export function isDrawable(dataUrl: string): boolean {
  if (!/^data:image\/(png|jpeg);base64,[A-Za-z0-9+/]+=*$/.test(dataUrl)) return false
  const pixels = countPixels(dataUrl)
  return pixels > 0 && pixels <= limits.signaturePixels
}
