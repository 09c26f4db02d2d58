import { reportError, reportWarn } from '@/shared/services/logger'
import { exportedFileName } from '@/shared/utils/formatExportFilename'
import { saveFile } from '@/shared/utils/io/saveFile'
import type { Project } from '@/types'
import { buildPdfSnapshot, withProviderNames } from './buildPdfSnapshot'
import { embedShotImages } from './embedShotImages'
import { loadPdfGenerator } from './pdfGenerator'
import { buildPdfTranslations } from './pdfTexts'
import { buildPdfTheme } from './pdfTheme'
import { serializeDiff } from './serializedDiff'
import type {
  PdfContentOptions,
  PdfExportOptions,
  PdfLookUp,
  PdfSnapshot,
  PdfTheme,
  PdfTranslations,
  PdfWorkerAnswer,
  PdfWorkerProgress,
  PdfWorkerRequest,
} from './snapshotTypes'

const timeLimit = 35_000

export type PdfExportResult = 'download' | 'print' | 'cancelled'

interface RunOptions {
  signal?: AbortSignal
  onProgress?: (done: number) => void
}

/**
 * Makes the PDF of a gear list and hands it to the user. Only "download" means that the user has the file:
 * record a version of the project after that answer and no other.
 */
export async function exportPdf(
  project: Project,
  locale: string,
  translate: PdfLookUp,
  theme?: unknown,
  options: PdfExportOptions = {},
): Promise<PdfExportResult> {
  const source = 'pdfExportService.exportPdf'
  try {
    let blob: Blob
    try {
      blob = await generatePdfBlob(project, locale, translate, theme, options)
    } catch (error) {
      if (options.signal?.aborted) return 'cancelled'
      reportError({ message: 'PDF export failed on main thread, falling back to print', error, source })
      const { snapshot, translations, colors, content } = buildPayload(
        project,
        locale,
        translate,
        theme,
        options,
      )
      await printGearListFallback(snapshot, translations, colors, content)
      return 'print'
    }
    if (options.signal?.aborted) return 'cancelled'
    const name = exportedFileName(options.filenameFormat, project)
    const { status } = await saveFile(blob, `${name}.pdf`)
    return status === 'cancelled' ? 'cancelled' : 'download'
  } catch (error) {
    reportError({ message: 'PDF export failed', error, source })
    throw error
  }
}

/** The same file without saving it. Throws the signal's reason when it is aborted. */
export async function generatePdfBlob(
  project: Project,
  locale: string,
  translate: PdfLookUp,
  theme?: unknown,
  options: PdfExportOptions = {},
): Promise<Blob> {
  const { signal, onProgress } = options
  const shots = options.shots && (await embedShotImages(options.shots, options.wireframeMode))
  const { snapshot, translations, colors, content } = buildPayload(project, locale, translate, theme, {
    ...options,
    ...(shots && { shots }),
  })
  try {
    return await generatePdfInWorker(snapshot, translations, colors, content, { signal, onProgress })
  } catch (error) {
    signal?.throwIfAborted()
    reportWarn({
      message: 'PDF export worker failed, retrying on main thread',
      error,
      source: 'pdfExportService.generatePdfBlob',
    })
    const blob = await generatePdfOnMainThread(snapshot, translations, colors, content)
    signal?.throwIfAborted()
    return blob
  }
}

function buildPayload(
  project: Project,
  locale: string,
  translate: PdfLookUp,
  theme: unknown,
  options: PdfExportOptions,
) {
  const {
    signal: _signal,
    onProgress: _onProgress,
    filenameFormat: _format,
    providerNames,
    ...content
  } = options
  const names = { ...providerNames, project, t: translate }
  const diff = content.diff && {
    ...content.diff,
    removedItems: content.diff.removedItems.map((entry) => ({
      ...entry,
      item: withProviderNames(entry.item, names),
    })),
  }
  return {
    snapshot: buildPdfSnapshot(project, locale, names),
    translations: buildPdfTranslations(translate),
    colors: buildPdfTheme(theme),
    content: { ...content, diff },
  }
}

export function generatePdfInWorker(
  snapshot: PdfSnapshot,
  translations: PdfTranslations,
  theme: PdfTheme,
  options: PdfContentOptions = {},
  { signal, onProgress }: RunOptions = {},
): Promise<Blob> {
  return new Promise((resolve, reject) => {
    signal?.throwIfAborted()
    const worker = new Worker(new URL('./worker/pdf.worker.ts', import.meta.url), { type: 'module' })
    let isFinished = false
    const finish = (settle: () => void) => {
      if (isFinished) return
      isFinished = true
      clearTimeout(timer)
      signal?.removeEventListener('abort', cancel)
      try {
        worker.terminate()
      } catch (error) {
        reportWarn({
          message: 'Failed to terminate worker',
          error,
          source: 'pdfExportService.generatePdfInWorker',
        })
      }
      settle()
    }
    const cancel = () => finish(() => reject(signal?.reason))
    const timer = setTimeout(() => finish(() => reject(new Error('worker-timeout'))), timeLimit)
    signal?.addEventListener('abort', cancel)
    worker.onmessage = ({ data }: MessageEvent<PdfWorkerAnswer | PdfWorkerProgress>) => {
      if ('progress' in data) onProgress?.(data.progress)
      else if (data.success) finish(() => resolve(data.blob))
      else finish(() => reject(new Error(data.error || 'Unknown worker error')))
    }
    worker.onerror = (event) => finish(() => reject(event))
    const request: PdfWorkerRequest = {
      snapshot,
      translations,
      theme,
      options: { ...options, diff: serializeDiff(options.diff) },
    }
    try {
      worker.postMessage(request)
    } catch (error) {
      finish(() => reject(error)) // something in the options cannot be copied
    }
  })
}

export async function generatePdfOnMainThread(
  snapshot: PdfSnapshot,
  translations: PdfTranslations,
  theme: PdfTheme,
  options: PdfContentOptions = {},
): Promise<Blob> {
  const [generator, { generateDocument }] = await Promise.all([
    loadPdfGenerator(),
    import('./generateDocument'),
  ])
  return generateDocument(generator, snapshot, translations, theme, options)
}

/** Prints a plain rendition through a hidden frame, for devices that cannot make the PDF. */
export async function printGearListFallback(
  snapshot: PdfSnapshot,
  translations: PdfTranslations,
  theme: PdfTheme,
  options: PdfContentOptions = {},
): Promise<void> {
  const { printGearListHtml } = await import('./printGearListHtml')
  printGearListHtml(snapshot, translations, theme, options)
}
