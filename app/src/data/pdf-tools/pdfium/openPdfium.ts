import { init, type WrappedPdfiumModule } from '@embedpdf/pdfium'
import wasmUrl from '@embedpdf/pdfium/pdfium.wasm?url'
import { PdfToolFailure } from '../toolOutput'

export interface Size {
  width: number
  height: number
}

/** Four bytes a pixel: red, green, blue, and how dense it is. */
export interface Pixels extends Size {
  data: Uint8ClampedArray<ArrayBuffer>
}

export interface Pdfium {
  /** All functions of the engine, for what isn't below. Memory moves when it grows: read `heap()` anew after each call. */
  engine: WrappedPdfiumModule
  document: number
  pageCount: number
  heap: () => DataView<ArrayBuffer>
  /** Room for numbers that the engine writes; gone when `use` is done. */
  withRoom: <Result>(bytes: number, use: (address: number) => Result) => Result
  /** Pages count from 0. */
  withPage: <Result>(index: number, use: (page: number) => Result) => Result
  /** The page's size in points, as people see it. */
  sizeOf: (page: number) => Size
  /** White below, with notes and filled-in fields. `scale` 1 is 72 pixels an inch. "isClear": neither of them. */
  draw: (page: number, scale: number, options?: { isClear?: boolean }) => Pixels
  /** Draws like `draw`, but without a copy: the pixels are gone when `use` is done. */
  withPixels: <Result>(
    page: number,
    scale: number,
    use: (pixels: Pixels) => Result,
    options?: { isClear?: boolean },
  ) => Result
  /** Copies a surface of the engine's, whatever its format. */
  readBitmap: (bitmap: number) => Pixels
  textOf: (page: number) => string
  /** The document with what was changed. */
  save: () => Uint8Array
  close: () => void
}

const withNotes = 1
const inOrderOfRed = 16
const wrongPassword = 4
/** Browsers draw nothing larger. */
const mostPixels = 100_000_000

/** The engine for whatever reads pages: their picture, their text, what they are drawn of. Works in workers only. */
export async function openPdfium(file: File): Promise<Pdfium> {
  const [engine, bytes] = await Promise.all([
    init({ locateFile: () => wasmUrl } as Parameters<typeof init>[0]),
    file.arrayBuffer(),
  ])
  const { pdfium } = engine
  engine.PDFiumExt_Init()
  const { malloc, free } = pdfium.wasmExports as unknown as {
    malloc: (bytes: number) => number
    free: (address: number) => void
  }
  const memory = () => (pdfium as unknown as { HEAPU8: Uint8Array<ArrayBuffer> }).HEAPU8
  const heap = () => new DataView(memory().buffer)
  const address = malloc(bytes.byteLength)
  memory().set(new Uint8Array(bytes), address)
  const document = engine.FPDF_LoadMemDocument(address, bytes.byteLength, '')
  if (!document) {
    const isLocked = engine.FPDF_GetLastError() === wrongPassword
    throw new PdfToolFailure(isLocked ? 'PDF_ENCRYPTED' : 'PDF_MALFORMED', 'The file can’t be opened', {
      file: file.name,
    })
  }
  // Fields, and the look of signatures, are drawn by a part of its own.
  const formInfo = engine.PDFiumExt_OpenFormFillInfo()
  const form = engine.PDFiumExt_InitFormFillEnvironment(document, formInfo)
  const withRoom: Pdfium['withRoom'] = (size, use) => {
    const room = malloc(size)
    try {
      return use(room)
    } finally {
      free(room)
    }
  }
  const readBitmap = (bitmap: number): Pixels => {
    const width = engine.FPDFBitmap_GetWidth(bitmap)
    const height = engine.FPDFBitmap_GetHeight(bitmap)
    const stride = engine.FPDFBitmap_GetStride(bitmap)
    // 1: grey; 2: three colours; 3: four bytes of which one says nothing; 4: with transparency.
    const format = engine.FPDFBitmap_GetFormat(bitmap)
    const source = memory()
    const start = engine.FPDFBitmap_GetBuffer(bitmap)
    const data = new Uint8ClampedArray(width * height * 4)
    const step = format === 1 ? 1 : format === 2 ? 3 : 4
    let to = 0
    for (let y = 0; y < height; y++) {
      for (let from = start + y * stride, x = 0; x < width; x++, from += step, to += 4) {
        data[to] = source[from + (step === 1 ? 0 : 2)] ?? 0
        data[to + 1] = source[from + (step === 1 ? 0 : 1)] ?? 0
        data[to + 2] = source[from] ?? 0
        data[to + 3] = format === 4 ? (source[from + 3] ?? 255) : 255
      }
    }
    return { width, height, data }
  }
  const sizeOf = (page: number) => ({
    width: engine.FPDF_GetPageWidthF(page),
    height: engine.FPDF_GetPageHeightF(page),
  })
  const withPixels: Pdfium['withPixels'] = (page, wanted, use, { isClear = false } = {}) => {
    const size = sizeOf(page)
    const scale = Math.min(wanted, Math.sqrt(mostPixels / (size.width * size.height)))
    const width = Math.max(1, Math.round(size.width * scale))
    const height = Math.max(1, Math.round(size.height * scale))
    const bitmap = engine.FPDFBitmap_Create(width, height, isClear ? 1 : 0)
    if (!bitmap) throw new PdfToolFailure('MEMORY_EXCEEDED', 'No memory for the picture of a page')
    try {
      engine.FPDFBitmap_FillRect(bitmap, 0, 0, width, height, isClear ? 0 : 0xffffffff)
      const flags = isClear ? inOrderOfRed : withNotes | inOrderOfRed
      engine.FPDF_RenderPageBitmap(bitmap, page, 0, 0, width, height, 0, flags)
      if (!isClear) engine.FPDF_FFLDraw(form, bitmap, page, 0, 0, width, height, 0, flags)
      const start = engine.FPDFBitmap_GetBuffer(bitmap)
      return use({ width, height, data: new Uint8ClampedArray(memory().buffer, start, width * height * 4) })
    } finally {
      engine.FPDFBitmap_Destroy(bitmap)
    }
  }
  return {
    engine,
    document,
    pageCount: engine.FPDF_GetPageCount(document),
    heap,
    withRoom,
    readBitmap,
    sizeOf,
    withPage(index, use) {
      const page = engine.FPDF_LoadPage(document, index)
      if (!page)
        throw new PdfToolFailure('PDF_MALFORMED', `Page ${index + 1} is damaged`, { file: file.name })
      try {
        return use(page)
      } finally {
        engine.FPDF_ClosePage(page)
      }
    },
    withPixels,
    draw: (page, scale, options) =>
      withPixels(page, scale, (pixels) => ({ ...pixels, data: pixels.data.slice() }), options),
    textOf(page) {
      const text = engine.FPDFText_LoadPage(page)
      const count = engine.FPDFText_CountChars(text)
      try {
        return withRoom((count + 1) * 2, (room) => {
          const written = engine.FPDFText_GetText(text, 0, count, room)
          return new TextDecoder('utf-16le').decode(memory().slice(room, room + Math.max(0, written - 1) * 2))
        })
      } finally {
        engine.FPDFText_ClosePage(text)
      }
    },
    save() {
      const writer = engine.PDFiumExt_OpenFileWriter()
      engine.PDFiumExt_SaveAsCopy(document, writer)
      const size = engine.PDFiumExt_GetFileWriterSize(writer)
      try {
        return withRoom(size, (room) => {
          engine.PDFiumExt_GetFileWriterData(writer, room, size)
          return memory().slice(room, room + size)
        })
      } finally {
        engine.PDFiumExt_CloseFileWriter(writer)
      }
    },
    close() {
      engine.PDFiumExt_ExitFormFillEnvironment(form)
      engine.PDFiumExt_CloseFormFillInfo(formInfo)
      engine.FPDF_CloseDocument(document)
      free(address)
    },
  }
}
