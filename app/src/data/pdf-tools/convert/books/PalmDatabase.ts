import { PdfToolFailure } from '../../toolOutput'
import { unpackHuffman } from './unpackHuffman'

/** Text is packed by pointing back at what was there before. */
function unpackPalmDoc(packed: Uint8Array): Uint8Array {
  const out: number[] = []
  for (let place = 0; place < packed.length; ) {
    const sign = packed[place++] ?? 0
    if (sign === 0 || (sign > 8 && sign < 128)) out.push(sign)
    else if (sign < 9) {
      for (let count = 0; count < sign; count++) out.push(packed[place++] ?? 0)
    } else if (sign < 192) {
      const pair = (sign << 8) | (packed[place++] ?? 0)
      const back = (pair >> 3) & 2047
      for (let count = (pair & 7) + 3; count > 0; count--) out.push(out[out.length - back] ?? 32)
    } else out.push(32, sign ^ 128)
  }
  return Uint8Array.from(out)
}

/** Behind its text a record may hold other things, each with its size at its end. */
function cutTrailers(record: Uint8Array, flags: number): Uint8Array {
  let end = record.length
  for (let flag = flags >> 1; flag; flag >>= 1) {
    if (!(flag & 1)) continue
    let size = 0
    for (let step = 0; step < 4; step++) {
      const byte = record[end - 1 - step] ?? 0
      size |= (byte & 127) << (7 * step)
      if (byte & 128) break
    }
    end -= size
  }
  if (flags & 1) end -= ((record[end - 1] ?? 0) & 3) + 1
  return record.subarray(0, Math.max(0, end))
}

/** The records of a MOBI or AZW3 book, with its text unpacked. */
export class PalmDatabase {
  readonly #bytes: Uint8Array
  readonly #view: DataView
  /** The first record, which tells what the others are. */
  readonly head: DataView
  readonly text: Uint8Array
  readonly encoding: string
  /** 8 for AZW3; 0 for plain text. */
  readonly version: number

  constructor(bytes: Uint8Array) {
    this.#bytes = bytes
    this.#view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
    const first = this.record(0)
    this.head = new DataView(first.buffer, first.byteOffset, first.byteLength)
    if (this.head.getUint16(12)) throw new PdfToolFailure('BOOK_PROTECTED', 'This book is protected')
    const isMobi = first.length > 40 && this.number(16) === 0x4d4f4249
    this.version = isMobi ? this.number(36) : 0
    this.encoding = isMobi && this.number(28) === 65001 ? 'utf-8' : 'windows-1252'
    this.text = this.#unpack(isMobi && this.number(20) >= 228 ? this.head.getUint16(242) : 0)
  }

  /** The number at a place of the first record; 0 beyond its end. */
  number(place: number): number {
    return place + 4 <= this.head.byteLength ? this.head.getUint32(place) : 0
  }

  /** Whether the last record would begin where nothing is any more. */
  get isEndMissing(): boolean {
    return this.#view.getUint32(70 + this.#view.getUint16(76) * 8) >= this.#bytes.length
  }

  record(index: number): Uint8Array {
    const count = this.#view.getUint16(76)
    if (index >= count) return new Uint8Array()
    const start = this.#view.getUint32(78 + index * 8)
    const end = index + 1 < count ? this.#view.getUint32(86 + index * 8) : this.#bytes.length
    return this.#bytes.subarray(start, end)
  }

  /** Pictures are counted from 1. */
  picture(number: number): Uint8Array | undefined {
    const found = this.record(this.number(108) + number - 1)
    return found.length ? found : undefined
  }

  #unpack(flags: number): Uint8Array {
    const packing = this.head.getUint16(0)
    const unpack =
      packing === 17480
        ? unpackHuffman(
            Array.from({ length: this.number(116) }, (_, index) => this.record(this.number(112) + index)),
          )
        : packing === 2
          ? unpackPalmDoc
          : (record: Uint8Array) => record
    const parts = Array.from({ length: this.head.getUint16(8) }, (_, index) =>
      unpack(cutTrailers(this.record(index + 1), flags)),
    )
    const text = new Uint8Array(parts.reduce((sum, part) => sum + part.length, 0))
    let place = 0
    for (const part of parts) {
      text.set(part, place)
      place += part.length
    }
    return text
  }
}
