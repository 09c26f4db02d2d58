import { resolution } from '../pdfium/pagesToPictures'
import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'pdf-to-pptx',
  group: 'fromPdf',
  order: 5,
  name: (t) => t('pdfTools.pdf-to-pptx.name', 'PDF to PowerPoint'),
  summary: (t) => t('pdfTools.pdf-to-pptx.summary', 'Each page becomes the picture on a slide'),
  action: (t) => t('pdfTools.pdf-to-pptx.action', 'Convert to PowerPoint'),
  resultWord: () => '',
  successMessage: (t) => t('pdfTools.pdf-to-pptx.success', 'PDF converted to PowerPoint presentation!'),
  features: ['pptx', 'slides', 'presentation', 'deck', 'Folien', 'Präsentation', 'Vortrag'],
  accept: pdfFiles,
  options: { dpi: resolution },
  prepare: () => import('../export/pagesToSlides'),
  async run([file], { name, dpi }, progress) {
    progress(0, 'Converting PDF pages to slides...')
    const [{ pagesToSlides }, { officeOutput }] = await Promise.all([
      import('../export/pagesToSlides'),
      import('../export/officeOutput'),
    ])
    const { file: slides, ...facts } = await pagesToSlides(file, Number(dpi), progress)
    return officeOutput(slides, name, 'pptx', facts)
  },
})
