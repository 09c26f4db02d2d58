type PdfJs = typeof import('pdfjs-dist')

let loading: Promise<PdfJs> | undefined

/** The PDF reader, loaded on first use; a failed load is tried again at the next. */
export function pdfLoader(): Promise<PdfJs> {
  loading ??= load().catch((error) => {
    loading = undefined
    throw error
  })
  return loading
}

async function load(): Promise<PdfJs> {
  const [pdfjs, worker] = await Promise.all([
    import('pdfjs-dist/legacy/build/pdf.mjs'),
    import('pdfjs-dist/legacy/build/pdf.worker.min.mjs?url'),
  ])
  pdfjs.GlobalWorkerOptions.workerSrc = worker.default
  return pdfjs
}
