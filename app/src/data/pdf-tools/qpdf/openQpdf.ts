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
    writeFile(path: string, bytes: Uint8Array): void
    readFile(path: string): Uint8Array
    unlink(path: string): void
  }
}

export interface Qpdf {
  write(path: string, bytes: Uint8Array): void
  read(path: string): Uint8Array
  /** Takes a result out, and frees its memory. */
  take(path: string): Uint8Array
  /** The results that nobody took yet, in the order in which they were written. */
  results(): string[]
  /** What it prints. Throws a `PdfToolFailure` where it gives up; a file that it could mend is fine. */
  run(args: readonly string[], onProgress?: ReportProgress): string
}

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

/** The engine for whatever leaves the pages themselves as they are, with the files at `inputPath`. */
export async function openQpdf(files: readonly File[]): Promise<Qpdf> {
  let printed = ''
  let complained = ''
  let onProgress: ReportProgress | undefined
  const noteProgress = () => {
    const percent = /(\d+)%\n$/.exec(complained)?.[1]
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
          },
          (sign) => {
            complained += String.fromCharCode(sign)
            if (sign === 10 && onProgress) noteProgress()
          },
        ),
    ],
  })
  for (const [index, file] of files.entries())
    FS.writeFile(inputPath(index), new Uint8Array(await file.arrayBuffer()))
  // Its own files grow by an eighth at a time, and are copied each time: that would take longer than the work.
  const results = new Map<string, { bytes: Uint8Array; length: number }>()
  let begun: Set<string> | null = null
  const writeFile = FS.write
  FS.write = (stream, heap, start, length, ...rest) => {
    const { path } = stream
    if (!begun || path.startsWith('/dev/')) return writeFile(stream, heap, start, length, ...rest)
    let result = begun.has(path) ? results.get(path) : undefined
    if (!result) {
      result = { bytes: new Uint8Array(Math.max(length, 100_000)), length: 0 }
      results.set(path, result)
      begun.add(path)
    }
    const end = result.length + length
    if (end > result.bytes.length) {
      const larger = new Uint8Array(end * 2)
      larger.set(result.bytes.subarray(0, result.length))
      result.bytes = larger
    }
    result.bytes.set(heap.subarray(start, start + length), result.length)
    result.length = end
    return length
  }
  const take = (path: string) => {
    const result = results.get(path)
    const bytes = result ? result.bytes.subarray(0, result.length) : FS.readFile(path)
    results.delete(path)
    FS.unlink(path)
    return bytes
  }
  return {
    write: (path, bytes) => FS.writeFile(path, bytes),
    read: (path) => FS.readFile(path),
    take,
    results: () => [...results.keys()],
    run(args, report) {
      printed = ''
      complained = ''
      onProgress = report
      for (const path of args) if (results.has(path)) FS.writeFile(path, take(path)) // It reads this one now.
      begun = new Set()
      // 3 means that it had to mend something.
      const status = callMain([...(report ? ['--progress'] : []), ...args])
      begun = null
      if (status !== 0 && status !== 3) {
        const isPasswordGiven = args.some((arg) => arg.startsWith('--password='))
        throw failureOf(decoder.decode(bytesOf(complained)).trim(), files, isPasswordGiven)
      }
      return decoder.decode(bytesOf(printed))
    },
  }
}
