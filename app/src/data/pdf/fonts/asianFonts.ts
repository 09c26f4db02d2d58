import { toBase64 } from '../../encryption/ciphertext'
import { addFontFamily, type PdfGenerator } from '../pdfGenerator'
import type { AsianFamily } from '../pdfText'
import { fetchAsianFont } from './fetchAsianFont'

/** Gives the generator the fonts that Asian texts need, and answers which it has. Without a network some may be missing. */
export async function loadAsianFonts(
  generator: PdfGenerator,
  families: readonly AsianFamily[],
): Promise<AsianFamily[]> {
  const loaded = await Promise.all(
    families.map(async (family) => {
      if (generator.fonts?.[family]) return family
      const bytes = await fetchAsianFont(family)
      if (!bytes) return null
      addFontFamily(generator, family, `${family}.ttf`, toBase64(bytes))
      return family
    }),
  )
  return loaded.filter((family) => family !== null)
}
