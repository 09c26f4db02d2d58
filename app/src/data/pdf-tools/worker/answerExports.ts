/*
 * Lets two workers answer in message formats of their own, on top of the shared PDF tools. One
 * runs a tool and posts a workbook, the other posts the pictures found in a PDF. Both load their
 * code on "init", report failures as an "error" message instead of throwing, and leave unknown
 * types unanswered.
 */
import { messageOf } from '@/shared/utils/plain'
import type { PdfTool } from '../pdfTool'
import { settleOptions } from '../pdfTool'

type Post = (reply: Record<string, unknown>, transfer?: ArrayBuffer[]) => void

/** How "/workers/pdf-to-excel" is spoken to: with bytes, and without numbers for the requests. */
export function answerWorkbooks(tool: PdfTool, post: Post): (request: unknown) => Promise<void> {
  // "init" only prepares and answers "ready". "convert" prepares too, so it also works without an
  // earlier "init", and it ends without a reply if there is no data.
  return async (request) => {
    const { type, data, options } = (request ?? {}) as {
      type?: string
      data?: BlobPart
      options?: Readonly<Record<string, unknown>>
    }
    // Progress often comes without a text; then nothing is posted.
    const status = (message: string | undefined) => message && post({ type: 'status', message })
    try {
      if (type !== 'init' && type !== 'convert') return
      await tool.prepare?.()
      if (type === 'init') post({ type: 'ready' })
      if (type === 'init' || !data) return
      const file = new File([data], 'file.pdf')
      // The options are completed by settleOptions, as the message may hold only some of them. The
      // percent is dropped because this format knows only status texts.
      const output = await tool.run([file], settleOptions(tool, [file], options ?? {}), (_, message) =>
        status(message),
      )
      // A failure that the tool returns is thrown here, so that it takes the same way out as one
      // that it throws.
      if (!output.success) throw new Error(output.error.message)
      const workbook = await output.result.arrayBuffer()
      // The buffer is transferred and not copied, so it can't be used here afterwards.
      post({ type: 'complete', data: workbook }, [workbook])
    } catch (error) {
      post({ type: 'error', message: messageOf(error) })
    }
  }
}

/** How "/workers/extract-images" is spoken to: it answers each picture by itself, as often as it is drawn. */
export function answerImages(_: PdfTool, post: Post): (request: unknown) => Promise<void> {
  // The id is sent back with the answers, so the caller can match them to its requests. The status
  // message carries none.
  return async (request) => {
    const { type, id, data } = (request ?? {}) as {
      type?: string
      id?: unknown
      data?: { file: Blob; options?: { minWidth?: number; minHeight?: number; minSize?: number } }
    }
    try {
      // Loaded before the type is looked at, so "init-complete" means that the module is there,
      // and a failed import is reported as an error with the id.
      const { extractImages } = await import('../pdfium/extractImages')
      if (type === 'init') post({ id, type: 'init-complete' })
      if (type !== 'extract' || !data) return
      const file = data.file instanceof File ? data.file : new File([data.file], 'file.pdf')
      post({ type: 'status', message: `Processing ${file.name}...` })
      // keepsRepeated stands after the caller's options and so wins over them: a picture drawn on
      // three pages is answered three times.
      const found = await extractImages(file, '', () => {}, { ...data.options, keepsRepeated: true })
      // Numbers start at 1 and run through the whole file, not per page: the third picture is
      // image_3, whatever page it is on.
      const result = found.map(({ ending, bytes, width, height, page }, index) => ({
        index: index + 1,
        name: `image_${index + 1}.${ending}`,
        ext: ending,
        data: bytes,
        width,
        height,
        pageNumber: page,
        size: bytes.length,
      }))
      post({ id, type: 'extract-complete', result })
    } catch (error) {
      post({ id, type: 'error', error: messageOf(error) })
    }
  }
}
