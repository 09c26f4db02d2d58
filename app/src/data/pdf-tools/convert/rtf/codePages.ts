/** Encodings by the number that a font states for its signs. */
const charsets: Readonly<Record<number, string>> = {
  0: 'windows-1252',
  77: 'macintosh',
  128: 'shift_jis',
  129: 'euc-kr',
  130: 'euc-kr',
  134: 'gbk',
  136: 'big5',
  161: 'windows-1253',
  162: 'windows-1254',
  163: 'windows-1258',
  177: 'windows-1255',
  178: 'windows-1256',
  186: 'windows-1257',
  204: 'windows-1251',
  222: 'windows-874',
  238: 'windows-1250',
}

/**
 * The Windows pages 1250 to 1258 are not listed, as their names follow from their numbers.
 */
const pages: Readonly<Record<number, string>> = {
  874: 'windows-874',
  932: 'shift_jis',
  936: 'gbk',
  949: 'euc-kr',
  950: 'big5',
  10000: 'macintosh',
  65001: 'utf-8',
}

/**
 * Undefined for an unknown number: the reader then falls back on the document's own code page.
 */
export const encodingOfCharset = (charset: number): string | undefined => charsets[charset]

/**
 * Listed pages come first, then 1251 gives "windows-1251"; 437 and 850 share the table below, and
 * whatever is left counts as Western European.
 */
export const encodingOfPage = (page: number): string =>
  pages[page] ??
  (page >= 1250 && page <= 1258 ? `windows-${page}` : page === 437 || page === 850 ? 'dos' : 'windows-1252')

/** The upper half of the code page of old files in Western Europe, which no browser reads. */
const dos =
  'ÇüéâäàåçêëèïîìÄÅÉæÆôöòûùÿÖÜø£Ø×ƒáíóúñÑªº¿®¬½¼¡«»░▒▓│┤ÁÂÀ©╣║╗╝¢¥┐└┴┬├─┼ãÃ╚╔╩╦╠═╬¤ðÐÊËÈıÍÎÏ┘┌█▄¦Ì▀ÓßÔÒõÕµþÞÚÛÙýÝ¯´­±‗¾¶§÷¸°¨·¹³²■ '

/**
 * One decoder for each encoding. Sharing them works because each call decodes its bytes to the end
 * and leaves nothing over.
 */
const decoders = new Map<string, TextDecoder>()

/**
 * For "dos", bytes below 128 are ASCII and the others index the table from 128 on: byte 130 takes
 * the sign at index 2.
 */
export function decodeBytes(bytes: Uint8Array, encoding: string): string {
  if (encoding === 'dos') {
    return Array.from(bytes, (byte) =>
      byte < 128 ? String.fromCharCode(byte) : (dos[byte - 128] ?? ''),
    ).join('')
  }
  const decoder = decoders.get(encoding) ?? new TextDecoder(encoding)
  decoders.set(encoding, decoder)
  return decoder.decode(bytes)
}
