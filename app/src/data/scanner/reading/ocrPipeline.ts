import { toHex } from '@common/toHex'
import { reportInfo, reportWarn } from '@/shared/services/logger'
import { askPaperWorker, canFindPaper } from '../paper/paperWorker'
import { failed, ok, type Result, scannerError } from '../scannerErrors'
import { mergeAbortSignals } from './mergeAbortSignals'
import { ocrCache, type RecognizedText } from './ocrCache'
import { EngineStartError, mostEngines, type OcrLanguage, withOcrEngine } from './ocrEngine'
import { readUpright } from './readUpright'
import { sizeOfPrepared } from './sizeOfPrepared'
import { splitPage } from './splitPage'

export const OCR_PAGE_TIMEOUT_MS = 12_000
/** The pixels of a page. What is larger, such as a receipt as long as an arm, gets as much more time. */
const pagePixels = 1024 * 1448
const mostCharacters = 100_000
const previewLength = 80

export interface OcrOptions {
  /** The person whose picture it is: another account on this device finds no text of it. */
  uid?: string
  signal?: AbortSignal
  /** Off: reads once more, whatever is known. */
  useCache?: boolean
  langs?: readonly OcrLanguage[]
  /** The time for each page; not counting the wait for an engine. */
  timeout?: number
  /** Called with how far the work is, from 0 to 100. */
  onProgress?: (percent: number) => void
}

async function hashOf(image: Blob): Promise<string | null> {
  if (!globalThis.crypto?.subtle) return null // Without https there is no hash, and nothing is remembered.
  const digest = await crypto.subtle.digest('SHA-256', await image.arrayBuffer())
  return toHex(new Uint8Array(digest))
}

/** A memory that can't be reached costs time, nothing else. */
const withoutMemory = (error: unknown) => {
  reportInfo({ message: 'The texts of earlier pictures are out of reach', error, source: 'runOcr' })
  return null
}

/** The picture as the recognition likes it; as it is where that can't be done. */
export async function prepare(image: Blob): Promise<Uint8Array> {
  const prepared =
    canFindPaper() &&
    (await askPaperWorker((jobs) => jobs.prepareForReading(image)).catch((error: unknown) => {
      reportWarn({ message: 'The picture is read as it is', error, source: 'runOcr' })
      return null
    }))
  return prepared || new Uint8Array(await image.arrayBuffer())
}

async function recognize(image: Blob, options: OcrOptions): Promise<string> {
  const { signal, onProgress } = options
  const prepared = await prepare(image)
  signal?.throwIfAborted()
  onProgress?.(10)
  const { text } = await readUpright(prepared, (file) => recognizePrepared(file, options), signal)
  return text
}

async function recognizePrepared(
  prepared: Uint8Array,
  { signal, langs = ['deu', 'eng'], timeout = OCR_PAGE_TIMEOUT_MS, onProgress }: OcrOptions,
): Promise<{ text: string; confidence: number }> {
  const stop = new AbortController()
  const parts = splitPage(prepared, mostEngines())
  let done = 0
  const read = (part: Uint8Array) =>
    withOcrEngine(langs, mergeAbortSignals([signal, stop.signal]) ?? stop.signal, async (engine) => {
      const { width, height } = sizeOfPrepared(part)
      const allowed = timeout * Math.max(1, (width * height) / pagePixels)
      const timer = setTimeout(() => stop.abort(new DOMException('Too slow', 'TimeoutError')), allowed)
      try {
        onProgress?.(20 + (80 * done) / parts.length)
        const { data } = await engine.recognize(part as unknown as Blob)
        done += 1
        onProgress?.(20 + (80 * done) / parts.length)
        return data
      } finally {
        clearTimeout(timer)
      }
    })
  try {
    const found = await Promise.all(parts.map(read))
    const text = found.map((part) => part.text).join('')
    const sum = found.reduce((total, part) => total + part.confidence * part.text.length, 0)
    return { text, confidence: text ? sum / text.length : 0 }
  } catch (error) {
    stop.abort(error) // A text with a gap is of no use, so the other parts stop, too.
    throw error
  }
}

const errorOf = (cause: unknown, signal?: AbortSignal) => {
  if (signal?.aborted) return scannerError('aborted')
  if (cause instanceof EngineStartError) return scannerError('engine-init', { cause })
  const name = (cause as Error | null)?.name
  return scannerError(name === 'TimeoutError' ? 'timeout' : 'worker-crashed', { cause })
}

/** The text of a picture, in German and English. Nothing leaves the device. */
export async function runOcr(
  image: Blob,
  options: OcrOptions = {},
): Promise<Result<RecognizedText & { fromCache?: true }>> {
  const { uid = '', signal, useCache = true } = options
  if (signal?.aborted) return failed(scannerError('aborted'))
  const hash = await hashOf(image).catch(withoutMemory)
  const known = useCache && hash ? await ocrCache.get(uid, hash).catch(withoutMemory) : null
  if (known) return ok({ ...known, fromCache: true })
  try {
    const whole = (await recognize(image, options)).trim()
    const text = whole.slice(0, mostCharacters)
    const result = { text, preview: text.slice(0, previewLength), truncated: text.length < whole.length }
    if (hash) await ocrCache.set(uid, hash, result).catch(withoutMemory)
    return ok(result)
  } catch (cause) {
    return failed(errorOf(cause, signal))
  }
}
