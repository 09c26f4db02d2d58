import type {
  CustomTableLayout,
  TCreatedPdf,
  TDocumentDefinitions,
  TFontDictionary,
  TFontFamilyTypes,
} from 'pdfmake/interfaces'
import { lightHorizontalLines } from './paper'

type FileMap = Record<string, unknown>

/** What the set-up needs of the generator. Newer ones have a file system object, older ones a plain map. */
export interface PdfGenerator {
  createPdf: (definition: TDocumentDefinitions) => TCreatedPdf
  fonts?: TFontDictionary
  addTableLayouts?: (layouts: Record<string, CustomTableLayout>) => void
  setProgressCallback?: (callback: (done: number) => void) => void
  addVirtualFileSystem?: (files: Record<string, string>) => void
  sharedVirtualfs?: { storage?: FileMap }
  virtualfs?: { storage?: FileMap }
  vfs?: FileMap
}

export const FONT_FAMILIES: Readonly<Record<string, Readonly<Required<TFontFamilyTypes>>>> = {
  Ubuntu: {
    normal: 'Ubuntu-Regular.ttf',
    bold: 'Ubuntu-Bold.ttf',
    italics: 'Ubuntu-Italic.ttf',
    bolditalics: 'Ubuntu-BoldItalic.ttf',
  },
}

export const REQUIRED_FONT_FILES: readonly string[] = Object.freeze([
  'Ubuntu-Regular.ttf',
  'Ubuntu-Bold.ttf',
  'Ubuntu-Italic.ttf',
  'Ubuntu-BoldItalic.ttf',
])

/** Registers the fonts; "Ubuntu" is the only family afterwards. */
export function configurePdfGenerator(
  generator: PdfGenerator | null | undefined,
  fontFiles: Record<string, string> | null | undefined,
): void {
  if (!generator || !fontFiles) return
  addFiles(generator, fontFiles)
  generator.fonts = structuredClone(FONT_FAMILIES)
}

/** A further family of a single face, for the signs that `pdfRuns` finds missing in Ubuntu. Call it after `configurePdfGenerator`. */
export function addFontFamily(generator: PdfGenerator, family: string, file: string, font: string): void {
  addFiles(generator, { [file]: font })
  generator.fonts = {
    ...generator.fonts,
    [family]: { normal: file, bold: file, italics: file, bolditalics: file },
  }
}

function addFiles(generator: PdfGenerator, files: Record<string, string>) {
  if (generator.addVirtualFileSystem) generator.addVirtualFileSystem(files)
  else generator.vfs = { ...generator.vfs, ...files }
}

export function readRegisteredVfs(generator: PdfGenerator | null | undefined): FileMap | undefined {
  const maps = [generator?.sharedVirtualfs?.storage, generator?.virtualfs?.storage, generator?.vfs]
  return maps.find((map) => typeof map === 'object' && map !== null)
}

export function assertPdfGeneratorFontsRegistered(generator: PdfGenerator | null | undefined): void {
  const files = readRegisteredVfs(generator)
  if (!files) return
  const missing = REQUIRED_FONT_FILES.filter((name) => !Object.hasOwn(files, name))
  if (missing.length)
    throw new Error(`pdfmake fonts not registered in virtual file system: missing ${missing.join(', ')}`)
}

/** The generator with both font families, loaded when the first document is made. */
export async function loadPdfGenerator(): Promise<PdfGenerator> {
  const [{ default: generator }, { ubuntuVfs, symbolsVfs }] = await Promise.all([
    // The plain entry would be the server's class in tests, which takes no files from memory.
    import('pdfmake/build/pdfmake') as unknown as Promise<{ default: PdfGenerator }>,
    import('./fonts/ubuntu-vfs'),
  ])
  // Whoever loads it again must not take away a family that was fetched for a document in the making.
  const { fonts } = generator
  configurePdfGenerator(generator, ubuntuVfs)
  generator.fonts = { ...fonts, ...generator.fonts }
  addFontFamily(generator, 'NotoSans', 'Symbols.ttf', symbolsVfs['Symbols.ttf'] ?? '')
  generator.addTableLayouts?.({ lightHorizontalLines })
  return generator
}
