const isAt = (bytes: Uint8Array, offset: number, ...wanted: number[]) =>
  wanted.every((byte, place) => bytes[offset + place] === byte)

/**
 * Whether a file is a program for Windows. Two letters alone might begin any text: the header to which they
 * lead says more.
 */
function isWindowsProgram(bytes: Uint8Array): boolean {
  if (!isAt(bytes, 0, 0x4d, 0x5a) || bytes.length < 64) return false
  const header = new DataView(bytes.buffer, bytes.byteOffset).getUint32(60, true)
  return isAt(bytes, header, 0x50, 0x45, 0, 0)
}

const page =
  /^\uFEFF?\s*(?:<\?xml[^>]{0,200}>\s*)?(?:<!--[^>]{0,500}-->\s*)?<(?:!doctype html|html|head|body|script|iframe)\b/i

/** Programs and web pages. No paper and no picture is one, whatever it is called. */
export function isHarmful(bytes: Uint8Array): boolean {
  return (
    isWindowsProgram(bytes) ||
    isAt(bytes, 0, 0x7f, 0x45, 0x4c, 0x46) || // Linux, Android
    isAt(bytes, 0, 0xca, 0xfe, 0xba, 0xbe) || // macOS, Java
    [0xce, 0xcf].some((first) => isAt(bytes, 0, first, 0xfa, 0xed, 0xfe)) || // macOS, iOS
    page.test(new TextDecoder().decode(bytes.subarray(0, 1024)))
  )
}
