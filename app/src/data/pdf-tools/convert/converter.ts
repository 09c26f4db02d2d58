import type { TDocumentDefinitions } from 'pdfmake/interfaces'
import { type OptionValues, type PdfTool, pdfTool, type ToolOptions } from '../pdfTool'
import { PdfToolFailure, type ProcessorOutput, pdfOutput } from '../toolOutput'
import type { Content } from './content'
import type { FileKind } from './fileKind'
import type { ConversionLosses } from './losses'

/**
 * What a reader answers: content that the typesetter flows into pages, a definition of its own where places count, or
 * finished pages.
 */
export type Converted =
  | Content
  | {
      definition: TDocumentDefinitions
      /** Completes what the generator made of it. */
      finish?: (pdf: Blob) => Promise<Blob>
      losses?: ConversionLosses
    }
  | { pdf: Uint8Array; pages: number; losses?: ConversionLosses }

export type Reader<Options extends ToolOptions = ToolOptions> = (
  bytes: Uint8Array,
  options: OptionValues<Options>,
  /** Called with how far the work is, from 0 to 1. */
  progress: (done: number) => void,
) => Converted | Promise<Converted>

interface ConverterOptions<Options extends ToolOptions>
  extends Omit<PdfTool<Options>, 'group' | 'action' | 'resultWord' | 'run' | 'isConverter' | 'prepare'> {
  /** Readers by what a file is, whatever its name says. Each is fetched when it is needed. */
  readers: Partial<Record<FileKind, () => Promise<Reader<Options>>>>
  /** What the worker says of itself while it reads, and while it sets. */
  statuses: { reading?: string; converting: string }
}

/** A tool that makes a PDF of another kind of file. */
export function converter<const Options extends ToolOptions>({
  readers,
  statuses,
  ...tool
}: ConverterOptions<Options>): PdfTool {
  return pdfTool<Options>({
    ...tool,
    group: 'toPdf',
    isConverter: true,
    action: (t) => t('pdfTools.convert', 'Convert to PDF'),
    resultWord: () => '',
    prepare: async () => {
      const { loadPdfGenerator } = await import('../../pdf/pdfGenerator')
      await Promise.all([
        loadPdfGenerator(),
        import('./fileKind'),
        import('./setAndMake'),
        ...Object.values(readers).map((load) => load()),
      ])
    },
    async run([file], options, progress): Promise<ProcessorOutput> {
      progress(5, statuses.reading)
      const bytes = new Uint8Array(await file.arrayBuffer())
      const { findFileKind } = await import('./fileKind')
      const kind = findFileKind(bytes)
      const load = readers[kind]
      if (!load) throw refuse(kind, file.name)
      const read = await load()
      progress(15, statuses.converting)
      const converted = await readSafely(file.name, () =>
        read(bytes, options, (done) => progress(15 + done * 35)),
      )
      if ('pdf' in converted)
        return pdfOutput(converted.pdf, options.name, { pages: converted.pages, losses: converted.losses })
      const { setAndMake } = await import('./setAndMake')
      const { pdf, pages, losses } = await setAndMake(converted, (done) => progress(50 + done * 50))
      return pdfOutput(new Uint8Array(await pdf.arrayBuffer()), options.name, { pages, losses })
    },
  })
}

function refuse(kind: FileKind, file: string): PdfToolFailure {
  const details = { file }
  if (kind === 'doc' || kind === 'ppt')
    return new PdfToolFailure('OLD_OFFICE_FILE', 'Saved in an old format', { ...details, kind })
  if (kind === 'locked') return new PdfToolFailure('FILE_LOCKED', 'It has a password', details)
  if (kind === 'empty' || kind === 'damaged')
    return new PdfToolFailure('FILE_DAMAGED', `The file is ${kind}`, details)
  return new PdfToolFailure('OTHER_KIND', `The file is of another kind: ${kind}`, { ...details, kind })
}

/** A reader knows its format, not what may have happened to a file: whatever it stumbles over is damage. */
async function readSafely(file: string, read: () => Converted | Promise<Converted>): Promise<Converted> {
  try {
    return await read()
  } catch (error) {
    if (error instanceof PdfToolFailure) throw error
    // Too little memory has its own words.
    if (error instanceof RangeError && /allocation|invalid array/i.test(error.message)) throw error
    const message = error instanceof Error ? error.message : String(error)
    throw new PdfToolFailure('FILE_DAMAGED', message, { file })
  }
}
