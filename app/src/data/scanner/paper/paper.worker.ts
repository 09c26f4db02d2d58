import { expose } from 'comlink'
import type { Cv } from './detectPaperQuad'
import { createPaperJobs } from './paperJobs'

declare function importScripts(...files: string[]): void

type Library = Cv & { then?: unknown; onRuntimeInitialized?: () => void }

/** The build gives this worker a file of its own: see `readingFiles`. */
async function loadLibrary(): Promise<Cv> {
  importScripts('opencv.js')
  const { cv } = globalThis as unknown as { cv: Library }
  delete cv.then // It answers with the library itself, which would be awaited again, for ever.
  if (!cv.Mat) {
    await new Promise<void>((resolve) => {
      cv.onRuntimeInitialized = resolve
    })
  }
  return cv
}

expose(createPaperJobs(loadLibrary()))
