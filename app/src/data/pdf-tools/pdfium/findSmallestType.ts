import type { Pixels } from './openPdfium'

/** Of text and drawings most pixels are like their neighbour: these are smaller as a PNG, and sharper. */
const mostEdges = 0.15
const rowStep = 7

/** Told by some of the rows: packing each page in both ways would take twice as long. */
export function findSmallestType({ width, height, data }: Pixels): 'image/png' | 'image/jpeg' {
  const pixels = new Uint32Array(data.buffer, data.byteOffset, width * height)
  let edges = 0
  let seen = 0
  for (let row = 0; row < height; row += rowStep) {
    const start = row * width
    for (let place = start + 1; place < start + width; place++) {
      if (pixels[place] !== pixels[place - 1]) edges++
    }
    seen += width
  }
  return edges > seen * mostEdges ? 'image/jpeg' : 'image/png'
}
