/*
 * Describes a tool that makes a PDF of pictures: callers bring name, texts and accepted kinds,
 * while the group, the paper choice and the run itself are the same for all of them.
 */
import { type PdfTool, pdfTool } from '../pdfTool'
import { pdfOutput } from '../toolOutput'

type PictureTool = Pick<PdfTool, 'slug' | 'order' | 'isDaily' | 'name' | 'summary' | 'features' | 'accept'>

/** A tool that puts pictures of some kind on pages. */
export const picturesToPdfTool = (tool: PictureTool): PdfTool =>
  pdfTool({
    ...tool,
    group: 'toPdf',
    action: (t) => t('pdfTools.makePdf', 'Make PDF'),
    resultWord: (t) => t('pdfTools.asPdf', 'as PDF'),
    maxFiles: 500,
    options: {
      paper: {
        kind: 'choice',
        value: 'A4',
        label: (t) => t('pdfTools.paper', 'Paper'),
        choices: [
          { value: 'A4', label: () => 'A4' },
          { value: 'Letter', label: () => 'Letter' },
          { value: 'own', label: (t) => t('pdfTools.asPicture', 'Like the picture') },
        ],
      },
    },
    async run(files, { name, paper }, progress) {
      // Loaded when the tool runs, so that merely listing it does not load the code for pictures.
      const { picturesToPdf } = await import('./picturesToPdf')
      // Without a `dpiOf`, "own" counts 150 pixels to the inch.
      const { bytes, pages } = await picturesToPdf(files, paper, progress)
      return pdfOutput(bytes, name, { pages })
    },
  })
