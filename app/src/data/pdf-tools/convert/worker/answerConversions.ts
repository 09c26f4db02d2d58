import type { PdfTool } from '../../pdfTool'
import { settleOptions } from '../../pdfTool'

interface ConverterRequest {
  type?: string
  /** Chosen by whoever asks, and given back as it came. */
  id?: unknown
  data?: { file: Blob; options?: Readonly<Record<string, unknown>> } & Readonly<Record<string, unknown>>
}

type Post = (reply: Record<string, unknown>) => void

/**
 * How the scripts of "/workers/" that convert files are spoken to: "init" and "convert" (or "extract"), each with one
 * last reply. The tool of the same name does the work.
 */
export function answerConversions(tool: PdfTool, post: Post): (request: unknown) => Promise<void> {
  const status = (message: string | undefined) => {
    if (message) post({ type: 'status', message })
  }
  /** The preparation; empty again after a failure, so that the next request begins anew. */
  let prepared: Promise<unknown> | undefined
  const prepare = () => {
    if (!prepared) {
      status('Initializing converter...')
      prepared = Promise.resolve(tool.prepare?.()).catch((error: unknown) => {
        prepared = undefined
        throw error
      })
    }
    return prepared
  }
  const convert = async ({ file, options, ...fields }: NonNullable<ConverterRequest['data']>) => {
    const source = file instanceof File ? file : new File([file], 'file', { type: file.type })
    const values = settleOptions(tool, [source], { ...fields, ...options })
    const output = await tool.run([source], values, (_, message) => status(message))
    if (!output.success) throw new Error(output.error.message)
    return output.result
  }
  return async (request) => {
    const { type, id, data } = (request ?? {}) as ConverterRequest
    try {
      if (type === 'init') {
        await prepare()
        post({ id, type: 'init-complete' })
      } else if ((type === 'convert' || type === 'extract') && data) {
        await prepare()
        post({ id, type: `${type}-complete`, result: await convert(data) })
      }
    } catch (error) {
      post({ id, type: 'error', error: error instanceof Error ? error.message : String(error) })
    }
  }
}
