import { readingFolder } from '@/shared/services/pdfLoader'

const names = [
  'recognition.js',
  'engine.js',
  'tesseract-core-simd-lstm.wasm',
  'deu.traineddata.gz',
  'eng.traineddata.gz',
  'paper.js',
  'opencv.js',
  'wasm/openjpeg.wasm',
  'wasm/jbig2.wasm',
] as const

/** The build puts them there: see `readingFiles` of it. */
export const readingFile = (name: (typeof names)[number]) => `${readingFolder}/${name}`

/** Brings all of them onto this device, where the service worker keeps them: receipts are then read offline, too. */
export async function fetchReadingFiles(): Promise<void> {
  if (!navigator.serviceWorker?.controller || !navigator.onLine) return
  for (const name of names) {
    const file = readingFile(name)
    if (!(await caches.match(file, { ignoreSearch: true }))) await (await fetch(file)).blob()
  }
  // What speaks to the workers from the page.
  await Promise.all([import('tesseract.js'), import('comlink')])
}
