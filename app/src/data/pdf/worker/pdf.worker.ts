import { reportError, reportInfo, reportWarn } from '@/shared/services/logger'
import { nowIso } from '@/shared/utils/plain'
import { generateDocument, loadDocument } from '../generateDocument'
import type {
  DocumentKind,
  PdfRequest,
  PdfWorkerAnswer,
  PdfWorkerProgress,
  PdfWorkerWish,
} from '../pdfDocument'
import {
  assertPdfGeneratorFontsRegistered,
  loadPdfGenerator,
  type PdfGenerator,
  readRegisteredVfs,
} from '../pdfGenerator'
import { type PdfMaker, pdfMaker } from '../pdfMaker'
import { keepFonts, practise } from '../practise'

const source = 'pdf.worker'
const port: typeof self & { pdfMaker?: PdfMaker } = self
let generator: PdfGenerator | undefined

const fileNames = () => Object.keys(readRegisteredVfs(generator) ?? {})
const post = (message: PdfWorkerAnswer | PdfWorkerProgress) => port.postMessage(message)

async function initialise(): Promise<PdfGenerator> {
  if (generator) return generator
  const loaded = await loadPdfGenerator()
  assertPdfGeneratorFontsRegistered(loaded)
  generator = loaded
  reportInfo({ message: 'PDF worker initialized', source, context: fileNames() })
  return loaded
}

/** The generator, which from then on tells how far it is. */
async function prepare(): Promise<PdfGenerator> {
  const configured = await initialise()
  if (!fileNames().includes('Ubuntu-Bold.ttf')) {
    reportWarn({
      message: 'Ubuntu-Bold.ttf missing from VFS in worker handler',
      source,
      context: fileNames(),
    })
  }
  let reported = 0.1
  post({ progress: reported })
  // The generator tells of its drawing only, which follows after about as long a time of measuring.
  configured.setProgressCallback?.((drawn) => {
    const progress = 0.5 + drawn / 2
    if (progress - reported < 0.05) return
    reported = progress
    post({ progress })
  })
  return configured
}

async function answer(request: PdfRequest): Promise<PdfWorkerAnswer> {
  try {
    return { success: true, blob: await generateDocument(prepare(), request, true) }
  } catch (error) {
    reportError({ message: 'PDF worker error', error, source })
    const message = error instanceof Error ? error.message : String(error)
    if (/not found in virtual file system|file paths are not supported/.test(message))
      reportError({ message: 'Current VFS keys after worker error', source, context: fileNames() })
    return { success: false, error: message }
  }
}

let isPractised = false

/** Prepares this worker. Only a failure is told: the page then gives the worker up. */
async function load(kind: DocumentKind | null) {
  try {
    const loading = kind && loadDocument(kind)
    const loaded = await initialise()
    if (!isPractised) {
      keepFonts(loaded, await practise(loaded))
      // Papers that somebody waits for tell how far they are: this one takes the same way.
      loaded.setProgressCallback?.(() => {})
      await generateDocument(
        loaded,
        { kind: 'practice', locale: 'en', createdAt: nowIso(), data: null },
        true,
      )
    }
    isPractised = true
    await loading
  } catch (error) {
    post({ success: false, error: String(error) })
  }
}

// A page that gets no worker runs this same file, so that the build holds generator and fonts once. Built, the
// file has no exports, so it leaves there what the page calls.
if (Reflect.has(port, 'document')) port.pdfMaker = pdfMaker
else {
  // One after the other: the language of numbers is that of the whole worker.
  let last = Promise.resolve()
  port.onmessage = ({ data }: MessageEvent<PdfWorkerWish>) => {
    last = last.then(async () => ('prepare' in data ? load(data.prepare) : post(await answer(data))))
  }
}
