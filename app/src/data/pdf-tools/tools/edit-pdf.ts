/*
 * Draws marks set by hand onto a PDF and, if asked, turns the pages under covers into pictures.
 * The marks decide which pages are covered, and that set decides whether the removing path runs at
 * all. Both paths share one editFile call and differ in its flags and in the second step of edit.
 */
import type { Mark } from '../draw/marks'
import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'edit-pdf',
  group: 'edit',
  order: 2,
  isDaily: true,
  name: (t) => t('pdfTools.edit-pdf.name', 'Edit PDF'),
  summary: (t) => t('pdfTools.edit-pdf.summary', 'Write, draw, mark and cover on the pages'),
  action: (t) => t('pdfTools.edit-pdf.action', 'Save changes'),
  resultWord: (t) => t('pdfTools.edit-pdf.result', 'edited'),
  features: ['annotate', 'draw', 'highlight', 'redact', 'bearbeiten', 'markieren', 'schwärzen', 'notieren'],
  accept: pdfFiles,
  options: {
    marks: {
      kind: 'byHand',
      value: [] as readonly Mark[],
      label: (t) => t('pdfTools.edit-pdf.marks', 'Marks'),
    },
    isRemoved: {
      kind: 'switch',
      value: false,
      label: (t) => t('pdfTools.edit-pdf.isRemoved', 'Remove what is below'),
      hint: (t) =>
        t(
          'pdfTools.edit-pdf.isRemovedHint',
          'Otherwise covered text can still be copied. Pages with covers become pictures, and attachments are removed.',
        ),
      isShown: ({ marks }) => (marks as readonly Mark[]).some(({ kind }) => kind === 'cover'),
    },
  },
  async run([file], { name, marks, isRemoved }, progress) {
    const [{ editFile }, { drawMarks }] = await Promise.all([
      import('../qpdf/editFile'),
      import('../draw/drawMarks'),
    ])
    // Other kinds of marks yield an empty list, which flatMap drops. The set names a page once,
    // however many covers lie on it.
    const covered = new Set(marks.flatMap(({ kind, page }) => (kind === 'cover' ? page : [])))
    // The switch can still be on after the last cover is gone and the switch is hidden, so the
    // covers are checked too.
    const isRemoving = isRemoved && covered.size > 0
    return editFile(
      file,
      {
        name,
        isFlat: isRemoving,
        isRemoving,
        edit: async (document) => {
          // Marks are drawn first, so that the covers are on the page when it becomes a picture.
          await drawMarks(document, marks)
          if (!isRemoving) return
          const { turnIntoPictures } = await import('../draw/turnIntoPictures')
          await turnIntoPictures(document, covered)
        },
      },
      progress,
    )
  },
})
