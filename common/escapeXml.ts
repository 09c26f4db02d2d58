const entities: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&apos;',
}

/** Signs that XML can't hold in any way, escaped or not. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what is looked for
const unknownToXml = /[\0-\x08\x0B\x0C\x0E-\x1F\uFFFE\uFFFF]|\p{Surrogate}/gu

/** Texts without anything to escape: they are most of what is written. */
const plain = /^[\w .,:-]*$/

export const escapeXml = (text: string): string =>
  plain.test(text)
    ? text
    : text.replace(unknownToXml, '').replace(/[&<>"']/g, (sign) => entities[sign] ?? sign)
