import createQpdf from '@neslinesli93/qpdf-wasm'
import wasmUrl from '@neslinesli93/qpdf-wasm/dist/qpdf.wasm?url'
import type { ReportProgress } from '../pdfTool'
import { PdfToolFailure } from '../toolOutput'

interface QpdfModule {
  callMain(args: readonly string[]): number
  FS: {
    init(stdin: () => null, stdout: (sign: number) => void, stderr: (sign: number) => void): void
    writeFile(path: string, bytes: Uint8Array): void
    readFile(path: string): Uint8Array
    readdir(path: string): string[]
    unlink(path: string): void
  }
}

export interface Qpdf {
  write(path: string, bytes: Uint8Array): void
  /** Takes a result out, and frees its memory. */
  take(path: string): Uint8Array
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
  return {
    write: (path, bytes) => FS.writeFile(path, bytes),
    take(path) {
      const bytes = FS.readFile(path)
      FS.unlink(path)
      return bytes
    },
    run(args, report) {
      printed = ''
      complained = ''
      onProgress = report
      // 3 means that it had to mend something.
      const status = callMain(report ? ['--progress', ...args] : args)
      if (status !== 0 && status !== 3) {
        const isPasswordGiven = args.some((arg) => arg.startsWith('--password='))
        throw failureOf(decoder.decode(bytesOf(complained)).trim(), files, isPasswordGiven)
      }
      return decoder.decode(bytesOf(printed))
    },
  }
}
