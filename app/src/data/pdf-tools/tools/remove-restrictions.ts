import { pdfFiles, pdfTool } from '../pdfTool'
import { pdfOutput } from '../toolOutput'

export default pdfTool({
  slug: 'remove-restrictions',
  group: 'secure',
  order: 4,
  name: (t) => t('pdfTools.remove-restrictions.name', 'Remove Restrictions'),
  summary: (t) => t('pdfTools.remove-restrictions.summary', 'Lets you print, copy and change a file again'),
  action: (t) => t('pdfTools.remove-restrictions.action', 'Remove restrictions'),
  resultWord: (t) => t('pdfTools.remove-restrictions.result', 'unrestricted'),
  features: ['unlock', 'allow printing', 'copy text', 'freigeben', 'Drucken erlauben', 'Einschränkungen'],
  accept: pdfFiles,
  options: {},
  async run([file], { name }, progress) {
    const { openQpdf } = await import('../qpdf/openQpdf')
    const qpdf = await openQpdf([file])
    qpdf.run(['/1.pdf', '--decrypt', '--remove-restrictions', '/out.pdf'], progress)
    return pdfOutput(qpdf.take('/out.pdf'), name)
  },
})
