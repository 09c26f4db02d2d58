export type Token =
  | { type: 'open' }
  | { type: 'close' }
  /** A control word with its number, or a control sign such as "~". */
  | { type: 'word'; word: string; value: number | undefined }
  /** Bytes of text, in the code page of the current font. */
  | { type: 'text'; bytes: Uint8Array }
  /** Raw data behind "\bin". */
  | { type: 'data'; bytes: Uint8Array }

const code = (sign: string) => sign.charCodeAt(0)
const [backslash, open, close, quote, blank, minus] = ['\\', '{', '}', "'", ' ', '-'].map(code)
const isLetter = (byte = 0) => (byte >= 97 && byte <= 122) || (byte >= 65 && byte <= 90)
const isDigit = (byte = 0) => byte >= 48 && byte <= 57
const isLineEnd = (byte = 0) => byte === 10 || byte === 13
const isText = (byte = 0) =>
  byte !== backslash && byte !== open && byte !== close && !isLineEnd(byte) && byte !== 0

/** Goes through the bytes: only the code page of a font makes text of them. */
export function* readTokens(bytes: Uint8Array): Generator<Token> {
  let place = 0
  const textOf = (start: number, end: number) => String.fromCharCode(...bytes.subarray(start, end))
  while (place < bytes.length) {
    const byte = bytes[place]
    if (byte === open || byte === close) {
      place++
      yield { type: byte === open ? 'open' : 'close' }
    } else if (byte !== backslash) {
      const start = place
      while (place < bytes.length && isText(bytes[place])) place++
      if (place > start) yield { type: 'text', bytes: bytes.subarray(start, place) }
      else place++
    } else if (bytes[place + 1] === quote) {
      const value = Number.parseInt(textOf(place + 2, place + 4), 16)
      place += 4
      if (!Number.isNaN(value)) yield { type: 'text', bytes: Uint8Array.of(value) }
    } else if (isLetter(bytes[place + 1])) {
      const start = ++place
      while (isLetter(bytes[place])) place++
      const word = textOf(start, Math.min(place, start + 40))
      const numberStart = place
      if (bytes[place] === minus && isDigit(bytes[place + 1])) place++
      while (isDigit(bytes[place])) place++
      const value =
        place > numberStart ? Number(textOf(numberStart, Math.min(place, numberStart + 15))) : undefined
      if (bytes[place] === blank) place++
      if (word === 'bin' && value && value > 0) {
        yield { type: 'data', bytes: bytes.subarray(place, place + value) }
        place += value
      } else yield { type: 'word', word, value }
    } else {
      const sign = textOf(place + 1, place + 2)
      place += 2
      // A line end behind a backslash is a paragraph's.
      yield { type: 'word', word: /[\r\n]/.test(sign) ? 'par' : sign, value: undefined }
    }
  }
}
