import type { Worker as Engine } from 'tesseract.js'
import { readingFolder } from '@/shared/services/pdfLoader'
import { readingFile } from '../readingFiles'

export type OcrLanguage = 'deu' | 'eng'

/** How long an engine waits for the next picture: it starts in half a second, and takes some 100 MB. */
const idleMs = 30_000

/** How many engines read at once. */
export const mostEngines = () => Math.min(3, Math.max(1, Math.floor(navigator.hardwareConcurrency / 2)))

interface Task {
  langs: string
  signal: AbortSignal
  read: (engine: Engine) => Promise<unknown>
  resolve: (found: unknown) => void
  reject: (error: unknown) => void
}

interface Held {
  engine: Engine
  langs: string
  timer: ReturnType<typeof setTimeout>
}

const settings = {
  /** Black and white by the paper around: folds and shadows swallow nothing. */
  thresholding_method: '2',
  /** The engine would write a line for each speck that is no letter. */
  debug_file: '/dev/null',
} as object

const waiting: Task[] = []
let idle: Held[] = []
let count = 0

/** Thrown where recognition could not start at all. */
export class EngineStartError extends Error {}

async function startEngine(langs: string): Promise<Engine> {
  try {
    const { createWorker, OEM } = await import('tesseract.js')
    const options = {
      workerPath: readingFile('recognition.js'),
      corePath: readingFile('engine.js'),
      langPath: new URL(readingFolder, location.href).href, // A worker would ask its own folder.
      workerBlobURL: false, // The pages' policy allows no script from a text.
      cacheMethod: 'none', // The service worker keeps the files.
      errorHandler: () => {}, // Without a handler, a failure is thrown a second time, to nobody.
    }
    return await createWorker(langs.split('+'), OEM.LSTM_ONLY, options, settings)
  } catch (cause) {
    throw new EngineStartError('Text recognition could not start', { cause })
  }
}

const end = (engine: Engine) => {
  count -= 1
  void engine.terminate()
}

function release(engine: Engine, langs: string) {
  const timer = setTimeout(() => {
    idle = idle.filter((held) => held.engine !== engine)
    end(engine)
  }, idleMs)
  idle.push({ engine, langs, timer })
}

async function take(langs: string): Promise<Engine> {
  const held = idle.find((candidate) => candidate.langs === langs) ?? idle[0]
  if (held) {
    clearTimeout(held.timer)
    idle = idle.filter((other) => other !== held)
    if (held.langs === langs) return held.engine
    end(held.engine)
  }
  count += 1
  try {
    return await startEngine(langs)
  } catch (error) {
    count -= 1
    throw error
  }
}

async function run({ langs, signal, read, resolve, reject }: Task) {
  let engine: Engine | undefined
  const stopped = new Promise<never>((_resolve, refuse) => {
    signal.addEventListener('abort', () => refuse(signal.reason), { once: true })
  })
  stopped.catch(() => {})
  const starting = take(langs)
  try {
    engine = await Promise.race([starting, stopped])
    const found = await Promise.race([read(engine), stopped])
    release(engine, langs)
    resolve(found)
  } catch (error) {
    // Nothing but its end stops a reader. One that has failed may be broken.
    if (engine) end(engine)
    else {
      void starting.then(
        (late) => release(late, langs),
        () => {},
      )
    }
    reject(error)
  }
  goOn()
}

function goOn() {
  while (waiting.length && (idle.length || count < mostEngines())) {
    const task = waiting.shift()
    if (task) void run(task)
  }
}

/** Lets one of a few engines read; the others wait their turn. An abort stops a running one at once. */
export const withOcrEngine = <Found>(
  langs: readonly OcrLanguage[],
  signal: AbortSignal,
  read: (engine: Engine) => Promise<Found>,
): Promise<Found> =>
  new Promise((resolve, reject) => {
    if (signal.aborted) return reject(signal.reason)
    const task = { langs: langs.join('+'), signal, read, resolve: resolve as Task['resolve'], reject }
    signal.addEventListener('abort', () => {
      const place = waiting.indexOf(task)
      if (place >= 0) waiting.splice(place, 1)
      reject(signal.reason)
    })
    waiting.push(task)
    goOn()
  })
