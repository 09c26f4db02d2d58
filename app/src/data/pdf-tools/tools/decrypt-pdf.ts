/*
 * Writes a copy of a PDF without encryption, using the password the user enters. A single qpdf run
 * opens /1.pdf with it and writes /out.pdf, whose bytes go to pdfOutput.
 */
import { pdfFiles, pdfTool } from '../pdfTool'
import { pdfOutput } from '../toolOutput'

export default pdfTool({
  slug: 'decrypt-pdf',
  group: 'secure',
  order: 2,
  name: (t) => t('pdfTools.decrypt-pdf.name', 'Decrypt PDF'),
  summary: (t) => t('pdfTools.decrypt-pdf.summary', 'Takes the password off a file whose password you know'),
  action: (t) => t('pdfTools.decrypt-pdf.action', 'Remove password'),
  resultWord: (t) => t('pdfTools.decrypt-pdf.result', 'without password'),
  features: ['password', 'unlock', 'open', 'Passwort entfernen', 'entsperren', 'entschlüsseln'],
  accept: pdfFiles,
  options: {
    password: {
      kind: 'password',
      value: '',
      isNeeded: true,
      label: (t) => t('pdfTools.password', 'Password'),
    },
  },
  async run([file], { name, password }, progress) {
    const { openQpdf } = await import('../qpdf/openQpdf')
    const qpdf = await openQpdf([file])
    // The password is one element of an argument list, so spaces in it need no quotes. As this is
    // the only long step, its progress is passed on without scaling.
    qpdf.run([`--password=${password}`, '--decrypt', '/1.pdf', '/out.pdf'], progress)
    return pdfOutput(qpdf.take('/out.pdf'), name)
  },
})
