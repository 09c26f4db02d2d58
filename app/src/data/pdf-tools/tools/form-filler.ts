/*
 * Fills in the form of one PDF and flattens it on request. Rather than using editFile, run moves
 * the file through qpdf's file space in a fixed order: /1.pdf, /sound.pdf, /filled.pdf, /out.pdf.
 */
import type { FilledField } from '../draw/fillFields'
import { pdfFiles, pdfTool } from '../pdfTool'
import { pdfOutput } from '../toolOutput'

export default pdfTool({
  slug: 'form-filler',
  group: 'edit',
  order: 10,
  name: (t) => t('pdfTools.form-filler.name', 'Fill Form'),
  summary: (t) => t('pdfTools.form-filler.summary', 'Fills in the fields of a form'),
  action: (t) => t('pdfTools.form-filler.action', 'Save form'),
  resultWord: (t) => t('pdfTools.form-filler.result', 'filled in'),
  features: ['form', 'fields', 'Formular ausfüllen', 'Felder', 'Antrag'],
  accept: pdfFiles,
  options: {
    fields: {
      kind: 'byHand',
      value: [] as readonly FilledField[],
      label: (t) => t('pdfTools.form-filler.fields', 'Fields'),
    },
    isFinal: {
      kind: 'switch',
      value: false,
      label: (t) => t('pdfTools.form-filler.isFinal', 'Can’t be changed any more'),
    },
  },
  async run([file], { name, fields, isFinal }, progress) {
    const [{ openQpdf }, { openPdf, savePdf }, { fillFields }, { flattenPdf }] = await Promise.all([
      import('../qpdf/openQpdf'),
      import('../qpdf/structure'),
      import('../draw/fillFields'),
      import('../qpdf/flattenPdf'),
    ])
    const qpdf = await openQpdf([file])
    // Writes a copy without encryption, which is the one that gets parsed and filled.
    qpdf.run(['/1.pdf', '--decrypt', '/sound.pdf'])
    const document = await openPdf(qpdf.take('/sound.pdf'))
    progress(40)
    await fillFields(document, fields)
    qpdf.write('/filled.pdf', await savePdf(document))
    progress(70)
    // Comes after filling, since flattened fields can't take values any more. It has to leave its
    // result at the same path, because the next command reads /filled.pdf either way.
    if (isFinal) await flattenPdf(qpdf, '/filled.pdf')
    // Object streams pack the many small objects together, which makes the file smaller.
    qpdf.run(['/filled.pdf', '--object-streams=generate', '/out.pdf'])
    return pdfOutput(qpdf.take('/out.pdf'), name, { pages: document.getPageCount() })
  },
})
