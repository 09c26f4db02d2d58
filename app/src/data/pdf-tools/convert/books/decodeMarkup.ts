import { decodeText } from '@/shared/utils/io/readTextFile'

/** Books and web pages may name their code page. */
export function decodeMarkup(bytes: Uint8Array): string {
  const start = new TextDecoder('latin1').decode(bytes.subarray(0, 1024))
  const codePage = /(?:encoding|charset)\s*=\s*["']?([\w-]+)/i.exec(start)?.[1]
  if (codePage && !/^utf-?8$/i.test(codePage)) {
    try {
      return decodeText(bytes, codePage)
    } catch {
      // A name that nobody knows.
    }
  }
  return decodeText(bytes)
}
