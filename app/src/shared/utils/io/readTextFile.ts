/** What "Müller", "Straße", "René" and "Ärzte" of a Mac look like in Windows-1252. */
const fromMac = /\p{Ll}[ŠŸŽ§]|[€†]\p{Ll}/u
/** Whoever writes "20€pro Tag" or "nach§19" has these, too. On a Mac they would be "‰", "ˆ", "¸" and "ﬂ". */
const fromWindows = /[äöüß]/

/** Excel on a Mac can end lines as its first systems did, so that a whole table would be one line. */
const withLines = (text: string) => (text.includes('\n') ? text : text.replaceAll('\r', '\n'))

/** In UTF-8, UTF-16 or, as German spreadsheet programs save it, Windows-1252. Who knows of another code page names it. */
export const decodeText = (bytes: Uint8Array, codePage = 'windows-1252'): string =>
  withLines(decodeLetters(bytes, codePage))

function decodeLetters(bytes: Uint8Array, codePage: string): string {
  if (bytes[0] === 0xff && bytes[1] === 0xfe) return new TextDecoder('utf-16le').decode(bytes)
  if (bytes[0] === 0xfe && bytes[1] === 0xff) return new TextDecoder('utf-16be').decode(bytes)
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    const text = new TextDecoder(codePage).decode(bytes)
    // Excel on a Mac writes tables in the letters of its system.
    return codePage === 'windows-1252' && fromMac.test(text) && !fromWindows.test(text)
      ? new TextDecoder('macintosh').decode(bytes)
      : text
  }
}

export const readTextFile = async (file: Blob): Promise<string> =>
  decodeText(new Uint8Array(await file.arrayBuffer()))
