/** What Windows-1252 has between 0x80 and 0x9F. */
const high = '€\0‚ƒ„…†‡ˆ‰Š‹Œ\0Ž\0\0‘’“”•–—˜™š›œ\0žŸ'
const bytes = new Map([...high].flatMap((sign, index) => (sign === '\0' ? [] : [[sign, 0x80 + index]])))

/** Letters that don't fall apart into one with a mark. */
const others: Readonly<Record<string, string>> = {
  ł: 'l',
  Ł: 'L',
  đ: 'd',
  Đ: 'D',
  ı: 'i',
  ħ: 'h',
  Ħ: 'H',
  ŧ: 't',
  Ŧ: 'T',
  ĸ: 'k',
  ŋ: 'n',
  Ŋ: 'N',
  ẞ: 'SS',
  '‐': '-',
  '‑': '-',
  '−': '-',
  '\u2009': ' ',
  '\u202f': ' ',
}

const isKnown = (sign: string) => {
  const code = sign.codePointAt(0) ?? 0
  return code < 0x80 || (code >= 0xa0 && code <= 0xff) || bytes.has(sign)
}

/** A text with signs that DATEV can read: "Łódź" becomes "Lódz", and an emoji nothing. */
export const toDatevText = (text: string): string =>
  [...text.normalize('NFC')]
    .map((sign) => {
      if (isKnown(sign)) return sign
      const plain = others[sign] ?? sign.normalize('NFKD').replace(/\p{M}/gu, '')
      return [...plain].filter(isKnown).join('')
    })
    .join('')
    .replace(/\p{Cc}+/gu, ' ')
    .replace(/ {2,}/g, ' ')
    .trim()

const spelled: Readonly<Record<string, string>> = {
  ä: 'ae',
  ö: 'oe',
  ü: 'ue',
  Ä: 'AE',
  Ö: 'OE',
  Ü: 'UE',
  ß: 'ss',
}

/** Numbers of documents have letters without marks, digits and a few signs. */
export const toDocumentField = (text: string): string =>
  [...text.normalize('NFC')]
    .map((sign) => spelled[sign] ?? sign)
    .join('')
    .normalize('NFKD')
    .replace(/\p{M}/gu, '')
    .trim()
    .replace(/[^A-Za-z0-9_$&%*+\-/]+/g, '-')
    .slice(0, 36)

/** The bytes of a text that `toDatevText` has gone over. */
export const toWindows1252 = (text: string): Uint8Array<ArrayBuffer> =>
  Uint8Array.from(text, (sign) => bytes.get(sign) ?? sign.charCodeAt(0))
