const pieceSize = 4_000_000
const mark = '/ByteRange'

/** Whether a PDF carries a certified signature, which any change makes invalid. Its place is never packed. */
export async function hasSignature(file: Blob, signal: AbortSignal): Promise<boolean> {
  const decoder = new TextDecoder('latin1')
  // Signatures are added at the end, so the search begins there.
  for (let end = file.size; end > 0 && !signal.aborted; end -= pieceSize) {
    const piece = file.slice(Math.max(0, end - pieceSize - mark.length), end)
    if (decoder.decode(await piece.arrayBuffer()).includes(mark)) return true
  }
  return false
}
