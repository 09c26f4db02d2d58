/*
 * Makes PDF tools that turn chosen pages into pictures of one format. A run loads the engine only
 * when it is needed, draws the notes into the file first, and checks the page range against that
 * drawn file's page count. The finished pictures collect in a map under their file names; its size
 * drives the progress, and its sorted entries become the output.
 */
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

/** The option for the resolution of pages as pictures. */
export const resolution = {
  kind: 'choice',
  value: '150',
  label: (t) => t('pdfTools.resolution', 'Resolution'),
  choices: [
    { value: '96', label: (t) => t('pdfTools.forScreens', 'Screen') },
    { value: '150', label: (t) => t('pdfTools.forPaper', 'Paper') },
    { value: '300', label: (t) => t('pdfTools.forPrinters', 'Print') },
  ],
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
      dpi: resolution,
      // Pictures without loss have none.
      ...(ending !== 'png' && { quality }),
    },
    async run([file], { name, range, dpi, ...rest }, progress) {
      const [{ openPdfium }, { drawManyPictures }, { withNotesDrawn }] = await Promise.all([
        import('./openPdfium'),
        import('./drawPictures'),
        import('../draw/withNotesDrawn'),
      ])
      const drawn = await withNotesDrawn(file)
      const { pageCount } = await openPdfium(drawn)
      // An empty range stands for the whole document: with 12 pages it reads as "1-12".
      const pages = parsePageRange(range.trim() || `1-${pageCount}`, pageCount)
      if (!pages.length) throw new PdfToolFailure('FILE_TYPE_INVALID', 'None of these pages exists')
      // Page numbers are padded to the length of the page count, so that sorting names as text
      // keeps the order of pages: of 120 pages, page 7 becomes "007" and comes before "010".
      const digits = String(pageCount).length
      const pictures = new Map<string, Uint8Array>()
      // A PDF point is 1/72 inch, so 150 dpi gives a scale of about 2.08 pixels for a point. PNG
      // tools have no quality option and pass 1.
      const request = {
        file: drawn,
        pages,
        scale: Number(dpi) / 72,
        type: ending === 'jpg' ? 'image/jpeg' : `image/${ending}`,
        quality: 'quality' in rest ? Number(rest.quality) / 100 : 1,
      }
      await drawManyPictures(request, (page, picture) => {
        pictures.set(`${name} ${String(page).padStart(digits, '0')}.${ending}`, picture)
        progress((pictures.size / pages.length) * 100)
      })
      return filesOutput(new Map([...pictures].sort(([a], [b]) => (a < b ? -1 : 1))), name)
    },
  })
