const viewOf = (bytes: Uint8Array) => new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)

/** Words by codes of different lengths. The first record holds the codes, the others the words, which may be packed too. */
export function unpackHuffman([codes, ...dictionaries]: readonly Uint8Array[]): (
  packed: Uint8Array,
) => Uint8Array {
  if (!codes) throw new Error('The codes of its text are missing')
  const view = viewOf(codes)
  const short = view.getUint32(8)
  const long = view.getUint32(12)
  const words: { bytes: Uint8Array; isReady: boolean }[] = []
  for (const record of dictionaries) {
    const part = viewOf(record)
    const count = Math.min(1 << part.getUint32(12), part.getUint32(8) - words.length)
    for (let index = 0; index < count; index++) {
      const start = 16 + part.getUint16(16 + index * 2)
      const length = part.getUint16(start)
      words.push({
        bytes: record.subarray(start + 2, start + 2 + (length & 0x7fff)),
        isReady: (length & 0x8000) !== 0,
      })
    }
  }

  const unpack = (packed: Uint8Array, depth: number): Uint8Array => {
    if (depth > 32) throw new Error('Its words hold each other')
    const out: number[] = []
    const bits = packed.length * 8
    for (let place = 0; place < bits; ) {
      // The next 32 bits, with zeros behind the end.
      const byte = place >> 3
      let code = 0
      for (let index = 0; index < 5; index++) code = code * 256 + (packed[byte + index] ?? 0)
      code = Math.floor(code / 2 ** (8 - (place & 7))) % 2 ** 32
      const entry = view.getUint32(short + Math.floor(code / 2 ** 24) * 4)
      let length = entry & 31
      let highest = ((entry >>> 8) + 1) * 2 ** (32 - length) - 1
      if (!(entry & 128)) {
        while (length < 32 && code < view.getUint32(long + (length - 1) * 8) * 2 ** (32 - length)) length++
        highest = (view.getUint32(long + (length - 1) * 8 + 4) + 1) * 2 ** (32 - length) - 1
      }
      place += length
      if (!length || place > bits) break
      const word = words[Math.floor((highest - code) / 2 ** (32 - length))]
      if (!word) throw new Error('A word of its text is missing')
      if (!word.isReady) {
        word.bytes = unpack(word.bytes, depth + 1)
        word.isReady = true
      }
      for (const sign of word.bytes) out.push(sign)
    }
    return Uint8Array.from(out)
  }
  return (packed) => unpack(packed, 0)
}
