import 'pdfjs-dist/legacy/build/pdf.worker.min.mjs' // without workers the reader uses this module itself
import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'

/** The page's own factory, which its types leave out. */
interface Canvases {
  create: (
    width: number,
    height: number,
  ) => { canvas: HTMLCanvasElement & { toBuffer: (type: string) => Uint8Array<ArrayBuffer> } }
}

/** What a scanner reads on the printed pages, at 150 dots an inch. */
export async function codesOfPdf(blob: Blob): Promise<string[][]> {
  const wasm = createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm')
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(await readFile(wasm)).buffer } })
  const pdf = await getDocument({ data: await blob.arrayBuffer(), verbosity: 0 }).promise
  const codes: string[][] = []
  for (let number = 1; number <= pdf.numPages; number++) {
    const page = await pdf.getPage(number)
    const viewport = page.getViewport({ scale: 150 / 72 })
    const { canvas } = (pdf.canvasFactory as Canvases).create(viewport.width, viewport.height)
    await page.render({ canvas, viewport }).promise
    const found = await readBarcodes(new Blob([canvas.toBuffer('image/png')]), { formats: ['QRCode'] })
    codes.push(found.map(({ text }) => text))
  }
  await pdf.destroy()
  return codes
}
