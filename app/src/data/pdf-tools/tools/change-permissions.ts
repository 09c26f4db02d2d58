/*
 * Encrypts a PDF anew with 256 bits and a chosen set of permissions. run first asks qpdf which
 * rights the given password has, and writes /out.pdf only if the file is not encrypted or the
 * password is the owner's. The owner option serves twice: it opens the file that comes in and
 * becomes the owner password of the one that goes out.
 */
import { pdfFiles, pdfTool } from '../pdfTool'
import { PdfToolFailure, pdfOutput } from '../toolOutput'

export default pdfTool({
  slug: 'change-permissions',
  group: 'secure',
  order: 3,
  name: (t) => t('pdfTools.change-permissions.name', 'Change Permissions'),
  summary: (t) =>
    t('pdfTools.change-permissions.summary', 'Asks readers not to print, copy or change a file'),
  action: (t) => t('pdfTools.change-permissions.action', 'Set permissions'),
  resultWord: (t) => t('pdfTools.change-permissions.result', 'restricted'),
  features: ['no printing', 'no copying', 'rights', 'Rechte', 'Drucken verbieten', 'Kopieren verbieten'],
  accept: pdfFiles,
  options: {
    print: {
      kind: 'choice',
      value: 'full',
      label: (t) => t('pdfTools.change-permissions.print', 'Printing'),
      choices: [
        { value: 'full', label: (t) => t('pdfTools.change-permissions.full', 'Print') },
        { value: 'low', label: (t) => t('pdfTools.change-permissions.low', 'Print coarsely') },
        { value: 'none', label: (t) => t('pdfTools.change-permissions.none', 'No printing') },
      ],
    },
    copy: {
      kind: 'switch',
      value: true,
      label: (t) => t('pdfTools.change-permissions.copy', 'Copy text and pictures'),
    },
    change: {
      kind: 'switch',
      value: false,
      label: (t) => t('pdfTools.change-permissions.change', 'Change pages'),
    },
    annotate: {
      kind: 'switch',
      value: true,
      label: (t) => t('pdfTools.change-permissions.annotate', 'Write notes'),
    },
    fill: {
      kind: 'switch',
      value: true,
      label: (t) => t('pdfTools.change-permissions.fill', 'Fill in forms'),
    },
    owner: {
      kind: 'password',
      value: '',
      label: (t) => t('pdfTools.change-permissions.owner', 'Owner password'),
      hint: (t) =>
        t('pdfTools.change-permissions.ownerHint', 'The one that protects the file already, or a new one.'),
    },
    password: {
      kind: 'password',
      value: '',
      isNew: true,
      label: (t) => t('pdfTools.change-permissions.password', 'Password to open'),
      hint: (t) =>
        t(
          'pdfTools.change-permissions.hint',
          'Without one, anybody can open the file. Not all programs keep to these permissions.',
        ),
    },
  },
  async run([file], { name, print, copy, change, annotate, fill, owner, password }, progress) {
    const { openQpdf } = await import('../qpdf/openQpdf')
    const qpdf = await openQpdf([file])
    // Needed by both runs below, since each qpdf call opens /1.pdf afresh with its own arguments.
    const given = `--password=${owner}`
    // The answer is plain text, and the check below depends on its English wording.
    const facts = qpdf.run([given, '--show-encryption', '/1.pdf'])
    // Whoever may only read a file doesn't decide about it.
    if (!/not encrypted|is owner password/.test(facts)) {
      // A file opened with only its user password ends here too. The file name and isPasswordWrong
      // travel with the failure, so whoever catches it can tell which file needs another password.
      throw new PdfToolFailure('PDF_ENCRYPTED', 'Only the owner can change the permissions', {
        file: file.name,
        isPasswordWrong: true,
      })
    }
    // qpdf's switches take a letter: with copying off, the argument becomes --extract=n.
    const yes = (isAllowed: boolean) => (isAllowed ? 'y' : 'n')
    // The double dash ends the encryption settings, and the two paths after it are input and
    // output. One change switch drives both --modify-other and --assemble, so they can't differ.
    // With the owner field empty, a random UUID becomes the owner password. It is not part of the
    // result, so later changes can't be unlocked with it. An empty user password lets the file
    // open without a question.
    qpdf.run(
      [
        given,
        '--encrypt',
        `--user-password=${password}`,
        `--owner-password=${owner || crypto.randomUUID()}`,
        '--bits=256',
        `--print=${print}`,
        `--extract=${yes(copy)}`,
        `--modify-other=${yes(change)}`,
        `--assemble=${yes(change)}`,
        `--annotate=${yes(annotate)}`,
        `--form=${yes(fill)}`,
        '--',
        '/1.pdf',
        '/out.pdf',
      ],
      progress,
    )
    return pdfOutput(qpdf.take('/out.pdf'), name)
  },
})
