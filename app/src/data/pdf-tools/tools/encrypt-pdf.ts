/*
 * Encrypts one PDF with 256-bit keys through qpdf. The input lies in qpdf's own file space as
 * /1.pdf, and the result is taken from /out.pdf once the command has run.
 */
import { pdfFiles, pdfTool } from '../pdfTool'
import { pdfOutput } from '../toolOutput'

export default pdfTool({
  slug: 'encrypt-pdf',
  group: 'secure',
  order: 1,
  isDaily: true,
  name: (t) => t('pdfTools.encrypt-pdf.name', 'Encrypt PDF'),
  summary: (t) => t('pdfTools.encrypt-pdf.summary', 'Only who knows the password can open it'),
  action: (t) => t('pdfTools.encrypt-pdf.action', 'Encrypt file'),
  resultWord: (t) => t('pdfTools.encrypt-pdf.result', 'encrypted'),
  features: ['password', 'protect', 'lock', 'secret', 'Passwort', 'schützen', 'sperren', 'verschlüsseln'],
  accept: pdfFiles,
  options: {
    password: {
      kind: 'password',
      value: '',
      isNeeded: true,
      isNew: true,
      label: (t) => t('pdfTools.password', 'Password'),
      hint: (t) => t('pdfTools.encrypt-pdf.hint', 'Nobody can open the file without it, not even you.'),
    },
  },
  async run([file], { name, password }, progress) {
    const { openQpdf } = await import('../qpdf/openQpdf')
    const qpdf = await openQpdf([file])
    // With an empty owner's password anybody could open the file.
    const owner = crypto.randomUUID()
    // The user password is what a reader types to open the file; the owner password is a fresh
    // UUID on each run and isn't part of the result.
    const secret = [`--user-password=${password}`, `--owner-password=${owner}`, '--bits=256']
    // The bare "--" ends the encryption options, so the two paths after it are read as input and
    // output.
    qpdf.run(['--encrypt', ...secret, '--', '/1.pdf', '/out.pdf'], progress)
    return pdfOutput(qpdf.take('/out.pdf'), name)
  },
})
