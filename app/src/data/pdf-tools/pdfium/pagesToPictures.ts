import { workSideBySide } from '@/shared/utils/workSideBySide'
import { parsePageRange } from '../parsePageRange'
import { type PdfTool, pdfFiles, pdfTool, type ToolOption } from '../pdfTool'
import { filesOutput, PdfToolFailure } from '../toolOutput'

interface PictureFormat {
  slug: string
  order: number
  isDaily?: boolean
  ending: 'jpg' | 'png' | 'webp'
  name: PdfTool['name']
  summary: PdfTool['summary']
  features: readonly string[]
}

const quality = {
  kind: 'number',
  value: 85,
  min: 10,
  max: 100,
  isScale: true,
  unit: () => '%',
  label: (t) => t('pdfTools.quality', 'Quality'),
} as const satisfies ToolOption

/** A tool that makes a picture of each page. */
export const pagesToPicturesTool = ({ ending, ...tool }: PictureFormat) =>
  pdfTool({
    ...tool,
    group: 'fromPdf',
    action: (t) => t('pdfTools.makePictures', 'Make pictures'),
    resultWord: (t) => t('pdfTools.pageWord', 'page'),
    accept: pdfFiles,
    options: {
      range: { kind: 'pages', value: '', label: (t) => t('pdfTools.pages', 'Pages') },
      dpi: {
        kind: 'choice',
        value: '150',
        label: (t) => t('pdfTools.resolution', 'Resolution'),
        choices: [
          { value: '96', label: (t) => t('pdfTools.forScreens', 'Screen') },
          { value: '150', label: (t) => t('pdfTools.forPaper', 'Paper') },
          { value: '300', label: (t) => t('pdfTools.forPrinters', 'Print') },
        ],
      },
      // Pictures without loss have none.
      ...(ending !== 'png' && { quality }),
    },
    async run([file], { name, range, dpi, ...rest }, progress) {
      const [{ openPdfium }, { encodePixels }] = await Promise.all([
        import('./openPdfium'),
        import('./encodePixels'),
      ])
      const pdfium = await openPdfium(file)
      const { pageCount } = pdfium
      const pages = parsePageRange(range.trim() || `1-${pageCount}`, pageCount)
      if (!pages.length) throw new PdfToolFailure('FILE_TYPE_INVALID', 'None of these pages exists')
      const digits = String(pageCount).length
      const share = 'quality' in rest ? Number(rest.quality) / 100 : 1
      const type = ending === 'jpg' ? 'image/jpeg' : `image/${ending}`
      const pictures = new Map<string, Uint8Array>()
      let done = 0
      // While one page is drawn, the browser packs others.
      await workSideBySide(pages, 4, async (page) => {
        const pixels = pdfium.withPage(page - 1, (open) => pdfium.draw(open, Number(dpi) / 72))
        const filename = `${name} ${String(page).padStart(digits, '0')}.${ending}`
        pictures.set(filename, await encodePixels(pixels, type, share))
        progress((++done / pages.length) * 100)
      })
      return filesOutput(new Map([...pictures].sort(([a], [b]) => (a < b ? -1 : 1))), name)
    },
  })
