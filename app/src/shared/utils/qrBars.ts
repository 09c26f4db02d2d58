import { encode } from 'uqr'

export interface QrBars {
  /** The width of the whole code in modules, without white around it. */
  size: number
  /** The black modules, joined along their rows. */
  bars: { x: number; y: number; length: number }[]
}

/** A text as a QR code that can still be read with a scratch across it. */
export function qrBars(text: string): QrBars {
  const { data, size } = encode(text, { ecc: 'M', border: 0 })
  const bars: QrBars['bars'] = []
  for (const [y, row] of data.entries()) {
    for (let x = 0; x < size; x++) {
      const start = x
      while (row[x]) x++
      if (x > start) bars.push({ x: start, y, length: x - start })
    }
  }
  return { size, bars }
}
