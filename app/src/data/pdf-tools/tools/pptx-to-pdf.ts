import { converter } from '../convert/converter'

export default converter({
  slug: 'pptx-to-pdf',
  order: 30,
  isDaily: true,
  name: (t) => t('pdfTools.pptx-to-pdf.name', 'PowerPoint to PDF'),
  summary: (t) => t('pdfTools.pptx-to-pdf.summary', 'Sets each slide as a page of a PDF'),
  successMessage: (t) => t('pdfTools.pptx-to-pdf.success', 'PowerPoint presentation converted to PDF!'),
  features: ['pptx', 'ppt', 'presentation', 'slides', 'moodboard', 'folien', 'präsentation', 'umwandeln'],
  accept:
    '.pptx,.pptm,.ppsx,.potx,.ppt,application/vnd.openxmlformats-officedocument.presentationml.presentation',
  options: {},
  statuses: { reading: 'Analyzing presentation...', converting: 'Converting PowerPoint to PDF...' },
  readers: {
    pptx: async () => (await import('../convert/slides/readPresentation')).readPresentation,
  },
})
