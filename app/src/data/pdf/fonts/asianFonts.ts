import { toBase64 } from '../../encryption/ciphertext'
import { addFontFamily, type PdfGenerator } from '../pdfGenerator'
import type { AsianFamily } from '../pdfText'

const isFont = (bytes: Uint8Array) => bytes[0] === 0 && bytes[1] === 1

/** Several megabytes from our own server, kept on the device from then on. Answers those that are there. */
export async function loadAsianFonts(
  generator: PdfGenerator,
  families: readonly AsianFamily[],
): Promise<AsianFamily[]> {
  const loaded = await Promise.all(
    families.map(async (family) => {
      if (generator.fonts?.[family]) return family
      try {
        const response = await fetch(`/tools/fonts/${family}.ttf`)
        const bytes = new Uint8Array(await response.arrayBuffer())
        if (!response.ok || !isFont(bytes)) return null
        addFontFamily(generator, family, `${family}.ttf`, toBase64(bytes))
        return family
      } catch {
        return null // Without a network the document comes all the same, and says what is missing.
      }
    }),
  )
  return loaded.filter((family) => family !== null)
}
