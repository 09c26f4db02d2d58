import createQpdf from '@neslinesli93/qpdf-wasm'
import wasmUrl from '@neslinesli93/qpdf-wasm/dist/qpdf.wasm?url'
import type { ReportProgress } from '../pdfTool'
import { PdfToolFailure } from '../toolOutput'

interface QpdfModule {
  callMain(args: readonly string[]): number
  FS: {
    write(
      stream: { path: string },
      heap: Uint8Array,
      start: number,
      length: number,
      ...rest: unknown[]
    ): number
    init(stdin: () => null, stdout: (sign: number) => void, stderr: (sign: number) => void): void
    writeFile(path: string, bytes: Uint8Array, options: { canOwn: boolean }): void
    readFile(path: string): Uint8Array
    unlink(path: string): void
  }
}

export interface Qpdf {
  /** The engine keeps these bytes themselves, and changes nothing in them. */
  write(path: string, bytes: Uint8Array): void
  /** What was written there, no copy. */
  read(path: string): Uint8Array
  /** Takes a result out, and frees its memory. */
  take(path: string): Uint8Array
  /** The results that nobody took yet, in the order in which they were written. */
  results(): string[]
  /** Runs qpdf and answers what it prints. Throws a `PdfToolFailure` where it gives up; a mended file is fine. */
  run(args: readonly string[], onProgress?: ReportProgress): string
}

const leastRoom = 1_000_000
const mostRoom = 32_000_000

/** "/2.pdf" is the second of the files that somebody chose. */
export const inputPath = (index: number) => `/${index + 1}.pdf`

/** Files are named in its messages by their paths. */
function failureOf(message: string, files: readonly File[], isPasswordWrong: boolean): PdfToolFailure {
  const file = files[Number(/\/(\d+)\.pdf\b/.exec(message)?.[1]) - 1] ?? files[0]
  const details = { file: file?.name }
  if (/invalid password/.test(message))
    return new PdfToolFailure('PDF_ENCRYPTED', message, { ...details, isPasswordWrong })
  return new PdfToolFailure('PDF_MALFORMED', message || 'qpdf failed', details)
}

const passwordArgument = /^--password=(.*[^\0-\x7f].*)$/s
const passwordPath = '/password'

interface Engine extends Qpdf {
  load(files: readonly File[]): Promise<void>
}

const started: Engine[] = []
/** Their memory has grown already, which takes as long as a small job. */
const idle: Engine[] = []

/** Hands the engines of files that nobody needs any more to the next jobs. */
export function reuseQpdf(): void {
  idle.push(...started.splice(0))
}

/** The engine for whatever leaves the pages themselves as they are, with the files at `inputPath`. */
export async function openQpdf(files: readonly File[]): Promise<Qpdf> {
  const engine = idle.pop() ?? (await startEngine())
  started.push(engine)
  await engine.load(files)
  return engine
}

async function startEngine(): Promise<Engine> {
  let files: readonly File[] = []
  let printed = ''
  let complained = ''
  let onProgress: ReportProgress | undefined
  const noteProgress = () => {
    const percent = /(\d+)%\n$/.exec(printed)?.[1]
    if (percent) onProgress?.(Number(percent))
  }
  const decoder = new TextDecoder()
  const bytesOf = (text: string) => Uint8Array.from(text, (sign) => sign.charCodeAt(0))
  const open = createQpdf as unknown as (options: object) => Promise<QpdfModule>
  const { FS, callMain } = await open({
    locateFile: () => wasmUrl,
    preRun: [
      (module: QpdfModule) =>
        module.FS.init(
          () => null,
          (sign) => {
            printed += String.fromCharCode(sign)
            if (sign === 10 && onProgress) noteProgress()
          },
          (sign) => {
            complained += String.fromCharCode(sign)
          },
        ),
    ],
  })
  const inputs = new Map<string, Uint8Array>()
  const write = (path: string, bytes: Uint8Array) => {
    FS.writeFile(path, bytes, { canOwn: true })
    inputs.set(path, bytes)
  }
  // The engine's own files grow by an eighth at a time, and are copied each time: that would take longer than the work.
  const results = new Map<string, Uint8Array>()
  /** The engine writes one result after the other, so all stand in the same room. */
  let room = new Uint8Array(0)
  let current = { path: '', start: 0, end: 0 }
  const finishResult = () => {
    const { path, start, end } = current
    if (path) results.set(path, room.subarray(start, end))
    current = { path: '', start: end, end }
  }
  let isRunning = false
  let expectedSize = 0
  const writeFile = FS.write
  FS.write = (stream, heap, start, length, ...rest) => {
    const { path } = stream
    if (!isRunning || path.startsWith('/dev/')) return writeFile(stream, heap, start, length, ...rest)
    if (path !== current.path) {
      finishResult()
      current.path = path
    }
    if (current.end + length > room.length) {
      const written = room.subarray(current.start, current.end)
      const needed = written.length + length
      // Copying a large result each time that it grows would take several times its memory.
      const isLarge = needed > mostRoom / 4
      const wanted = isLarge
        ? [needed * 1.25, expectedSize]
        : [needed * 2, Math.min(room.length * 2, mostRoom)]
      room = new Uint8Array(Math.ceil(Math.max(leastRoom, ...wanted)))
      room.set(written)
      current = { path, start: 0, end: written.length }
    }
    room.set(heap.subarray(start, start + length), current.end)
    current.end += length
    return length
  }
  const take = (path: string) => {
    const bytes = results.get(path) ?? inputs.get(path) ?? FS.readFile(path)
    results.delete(path)
    inputs.delete(path)
    FS.unlink(path)
    return bytes
  }
  return {
    async load(chosen) {
      files = chosen
      for (const path of new Set([...results.keys(), ...inputs.keys()])) take(path)
      for (const [index, file] of files.entries())
        write(inputPath(index), new Uint8Array(await file.arrayBuffer()))
    },
    write,
    read: (path) => inputs.get(path) ?? FS.readFile(path),
    take,
    results: () => [...results.keys()],
    run(args, report) {
      printed = ''
      complained = ''
      onProgress = report
      for (const path of args) {
        if (results.has(path)) write(path, take(path))
      } // A result that is named here is read as a file.
      const sources = [...new Set(args)].map((path) => inputs.get(path)?.length ?? 0)
      expectedSize = sources.reduce((sum, size) => sum + size, 0) * 1.05
      const start = (given: readonly string[]) => {
        isRunning = true
        const status = callMain([...(report ? ['--progress'] : []), ...given])
        isRunning = false
        return status
      }
      // 3 means that it had to mend something.
      let status = start(args)
      const [password] = args.flatMap((arg) => passwordArgument.exec(arg)?.[1] ?? [])
      if (password && /invalid password/.test(complained)) {
        // Files of older programs have one byte for an umlaut in their password.
        complained = ''
        FS.writeFile(passwordPath, bytesOf(password), { canOwn: true })
        status = start(
          args.map((arg) => (passwordArgument.test(arg) ? `--password-file=${passwordPath}` : arg)),
        )
        FS.unlink(passwordPath)
      }
      finishResult()
      if (status !== 0 && status !== 3) {
        const isPasswordGiven = args.some((arg) => arg.startsWith('--password='))
        throw failureOf(decoder.decode(bytesOf(complained)).trim(), files, isPasswordGiven)
      }
      return decoder.decode(bytesOf(printed))
    },
  }
}
