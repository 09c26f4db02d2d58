import type { Matrix } from '../pdfium/matrix'

/** How a camera was held: 1 to 8, by the first note of a JPEG. */
export function readOrientation(jpeg: Uint8Array): number {
  const view = new DataView(jpeg.buffer, jpeg.byteOffset, jpeg.byteLength)
  for (let place = 2; place + 18 < jpeg.length && jpeg[place] === 0xff && jpeg[place + 1] !== 0xda; ) {
    const length = view.getUint16(place + 2)
    if (jpeg[place + 1] === 0xe1 && view.getUint32(place + 4) === 0x45786966) {
      const start = place + 10
      const isSmallFirst = view.getUint16(start) === 0x4949
      const end = Math.min(jpeg.length, place + 2 + length)
      const list = start + view.getUint32(start + 4, isSmallFirst)
      if (list + 2 > end) return 1
      const count = view.getUint16(list, isSmallFirst)
      for (let entry = list + 2; entry < list + 2 + count * 12 && entry + 12 <= end; entry += 12) {
        if (view.getUint16(entry, isSmallFirst) === 0x0112) return view.getUint16(entry + 8, isSmallFirst)
      }
      return 1
    }
    place += 2 + length
  }
  return 1
}

/** Matrices that lead from a picture of size 1 as it was stored to one as it was seen. */
export const uprightBy: Readonly<Record<number, Matrix>> = {
  2: [-1, 0, 0, 1, 1, 0],
  3: [-1, 0, 0, -1, 1, 1],
  4: [1, 0, 0, -1, 0, 1],
  5: [0, -1, -1, 0, 1, 1],
  6: [0, -1, 1, 0, 0, 1],
  7: [0, 1, 1, 0, 0, 0],
  8: [0, 1, -1, 0, 1, 0],
}
